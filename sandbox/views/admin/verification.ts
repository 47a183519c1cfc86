/*
 * Builds the short row of a verification request and its detailed reply. The detail contains the
 * row, so a field added to verificationRow shows up in both.
 */
import { subscriptionsOf } from '../../records/organizations/subscriptions'
import { canReview, type Verification } from '../../records/organizations/verifications'
import type { Organization } from '../../seed/providers/organizations'
import type { World } from '../../server/world'
import { verificationView } from '../verification'
import { adminBranchView, adminPlanView, ownerOf } from './store'

/** A row of the reviewers' queue. It is asked for every few seconds, so papers and history stay out. */
export function verificationRow(world: World, request: Verification, organization: Organization) {
  // The whole view is built, but only these six fields go on into the row.
  const { id, status, request_status, submitted_at, submitted_by, documents_count } = verificationView(world, request)
  const owner = ownerOf(world, organization)
  // The first subscription is taken whether it runs or not, while adminStoreView prefers a running
  // one.
  const [subscription] = subscriptionsOf(world, organization)
  return {
    id,
    status,
    request_status,
    submitted_at,
    submitted_by,
    documents_count,
    can_review: canReview(world, request),
    organization_id: String(organization.id),
    organization_name: organization.name,
    organization_type: organization.type,
    organization_status: organization.status,
    owner_name: owner?.name ?? '',
    phone: owner?.phone ?? organization.phone,
    email: owner?.email ?? '',
    subscription: subscription ? adminPlanView(world, subscription) : null,
  }
}

/**
 * The row is spread after the full view, so its values win on shared keys. The organization's
 * branches are added here only, since the row does without them.
 */
export const verificationDetail = (world: World, request: Verification, organization: Organization) => ({
  ...verificationView(world, request),
  ...verificationRow(world, request, organization),
  organization: {
    id: String(organization.id),
    display_name: organization.name,
    organization_type: organization.type,
    status: organization.status,
    branches: organization.branches.map(branch => adminBranchView(world, branch)),
  },
})

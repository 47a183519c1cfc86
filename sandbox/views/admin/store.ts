/*
 * Builds the admin office's replies about an organization, its branches and its subscriptions.
 * adminStoreView looks up the owner, the latest verification and the subscription rows, then runs
 * the branches through adminBranchView and the chosen subscriptions through adminPlanView. Those
 * two and ownerOf are exported because the verification replies use them as well. Nothing is kept
 * between calls: each reply is read from the world's data when it is asked for.
 */
import { isRunning, statusOf, subscriptionsOf } from '../../records/organizations/subscriptions'
import { latestVerification } from '../../records/organizations/verifications'
import { files, fileUrl } from '../../seed/files'
import { personWithId } from '../../seed/people'
import { placeNames, places, placeTexts } from '../../seed/places'
import type { Branch, Organization } from '../../seed/providers/organizations'
import { plans, type Subscription } from '../../seed/providers/subscriptions'
import type { World } from '../../server/world'
import { verificationView } from '../verification'

/**
 * The first member with the role 'owner' counts. An organization without one asks personWithId for
 * undefined, so callers have to be ready for no owner.
 */
export const ownerOf = (world: World, organization: Organization) =>
  personWithId(world, organization.members.find(member => member.role === 'owner')?.personId)

/** An organisation as the office reads it: a row of the stores, and a link of a user. */
export function adminStoreView(world: World, organization: Organization) {
  const owner = ownerOf(world, organization)
  const request = latestVerification(world, organization)
  const rows = subscriptionsOf(world, organization)
  // The running subscription need not be the first row, so the whole list is searched.
  const active = rows.find(row => isRunning(world, row))
  // With a running row both subscription fields show it. Without one, activeSubscription is null
  // while subscription still shows the first row, and with no rows both are null.
  const subscription = active ?? rows[0]
  const branches = organization.branches.map(branch => adminBranchView(world, branch))
  // Without a branch marked as head office the first one gives the store its place. With no
  // branches at all, the ids below become null and the names empty texts.
  const head = branches.find(branch => branch.isHeadOffice) ?? branches[0]
  return {
    id: String(organization.id),
    publicId: organization.publicId,
    name: organization.name,
    displayName: organization.name,
    legalName: organization.legalName,
    description: organization.description,
    type: organization.type,
    organizationType: organization.type,
    status: organization.status,
    primaryPhone: organization.phone,
    email: organization.email,
    createdAt: organization.createdAt,
    stateId: head?.stateId ?? null,
    governorateName: head?.governorate ?? '',
    cityId: head?.cityId ?? null,
    cityName: head?.city ?? '',
    districtId: head?.districtId ?? null,
    districtName: head?.district ?? '',
    owner: owner && { id: owner.id, name: owner.name, displayName: owner.name, phone: owner.phone, email: owner.email },
    branches,
    latestVerification: request ? verificationView(world, request) : null,
    activeSubscription: active ? adminPlanView(world, active) : null,
    subscription: subscription ? adminPlanView(world, subscription) : null,
  }
}

/** Only the number is sent as its id, and places are texts: the office compares and prints them as they stand. */
export function adminBranchView(world: World, branch: Branch) {
  const texts = placeTexts(world, branch)
  // The order of the spreads matters: on a shared key placeNames wins over placeTexts, and the
  // fields written after both win over either. A branch whose city is not in the list gets an
  // undefined stateId.
  return {
    id: String(branch.id),
    name: branch.name,
    branchName: branch.name,
    ...texts,
    ...placeNames(world, branch),
    governorateName: texts.governorate,
    stateId: places(world).cities.find(city => city.id === branch.cityId)?.stateId,
    cityId: branch.cityId,
    districtId: branch.districtId,
    areaId: branch.areaId,
    addressLine1: branch.addressLine,
    address_line_1: branch.addressLine,
    phone: branch.phone,
    latitude: branch.latitude,
    longitude: branch.longitude,
    mapUrl: branch.mapUrl,
    isHeadOffice: branch.isHeadOffice,
    supportsPickup: branch.supportsPickup,
    supportsDelivery: branch.supportsDelivery,
  }
}

/** A subscription inside another row: without the plan's long lists of features. */
export function adminPlanView(world: World, row: Subscription) {
  // The row keeps only the plan's code. If no plan has it, name and currency stay undefined. A
  // row's own amount goes before the plan's price, even when it is 0.
  const plan = plans(world).find(one => one.code === row.planCode)
  // The file itself decides whether there is a proof: a row with an id but no stored file says
  // has_payment_proof false and sends empty file fields.
  const proof = files(world).get(row.proofFileId)
  return {
    id: row.id,
    status: statusOf(world, row),
    plan_name: plan?.name_ar,
    plan_code: row.planCode,
    amount: row.amount ?? plan?.price_amount,
    currency: plan?.currency,
    starts_at: row.startsAt,
    ends_at: row.endsAt,
    sender_name: row.senderName,
    sender_phone: row.senderPhone,
    proof_reference: row.proofReference,
    has_payment_proof: Boolean(proof),
    proof_file_url: proof ? fileUrl(proof.id) : '',
    proof_file_name: proof?.fileName ?? '',
    proof_mime_type: proof?.mimeType ?? '',
  }
}

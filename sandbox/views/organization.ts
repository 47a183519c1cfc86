/*
 * Builds the views of an organisation and its branches, from the short one to the one with figures
 * for its members. The detail view spreads the short view first and then replaces its branches, so
 * that order must stay. Branches and profiles pass through inBothSpellings, which gives their keys
 * in camel and snake case. Figures are counted from listings and orders on each call, not kept.
 */
import { heldOf } from '../records/listings/stock'
import { orders } from '../records/orders/orders'
import { accountsOf } from '../records/organizations/bank-accounts'
import { verificationStatusOf, verificationsOf } from '../records/organizations/verifications'
import { listings } from '../seed/catalog/products'
import { people } from '../seed/people'
import { placeNames } from '../seed/places'
import type { Branch, Organization } from '../seed/providers/organizations'
import type { World } from '../server/world'
import { verificationView } from './verification'

/**
 * is_verified follows the organisation's status alone, while latest_verification_status is looked
 * up among the verifications, so the two can differ.
 */
export function organizationView(world: World, organization: Organization) {
  return {
    id: String(organization.id),
    public_id: organization.publicId,
    display_name: organization.name,
    organization_type: organization.type,
    description: organization.description,
    primary_phone: organization.phone,
    status: organization.status,
    is_verified: organization.status === 'APPROVED',
    latest_verification_status: verificationStatusOf(world, organization),
    created_at: organization.createdAt,
    branches: organization.branches.map(branch => branchView(world, branch)),
  }
}

/** For the organisation's own members, with the figures of the branches that this one sees. */
export function organizationDetailView(world: World, organization: Organization, seen: Branch[]) {
  // Only the profile that fits the type goes out; the other is null even if it holds data. A
  // preparation time or daily capacity of 0 is told as null.
  const { merchantProfile, workshopProfile, preparationMinutes, capacityPerDay, type } = organization
  return {
    ...organizationView(world, organization),
    legal_name: organization.legalName,
    email: organization.email,
    contact_email: organization.email,
    whatsapp_phone: organization.whatsappPhone,
    commercial_registration: organization.commercialRegistration,
    logo_url: organization.logoUrl,
    cover_url: organization.coverUrl,
    website_url: organization.websiteUrl,
    rejection_reason: organization.suspensionReason || null,
    is_vacation_mode: organization.isVacationMode,
    vacation_message: organization.vacationMessage,
    verification_requests: verificationsOf(world, organization).map(request => verificationView(world, request)),
    members_count: organization.members.length,
    bank_accounts_count: accountsOf(world, organization.id, 'PAYOUT').length,
    merchant_profile:
      type === 'MERCHANT'
        ? inBothSpellings({ ...merchantProfile, averagePreparationMinutes: preparationMinutes || null })
        : null,
    workshop_profile:
      type === 'WORKSHOP' ? inBothSpellings({ ...workshopProfile, capacityPerDay: capacityPerDay || null }) : null,
    // Parts may go to any branch of a store, so all its people know their names.
    branches: (type === 'MERCHANT' ? organization.branches : seen).map(branch =>
      seen.includes(branch) ? branchWithFigures(world, organization, branch) : branchView(world, branch),
    ),
  }
}

/**
 * addressLine and hours are taken out because they go out as addressLine1, addressLabel and
 * businessHours. Everything else on the branch is spread, so a field added to Branch reaches every
 * reader of this view.
 */
export function branchView(world: World, { addressLine, hours, ...branch }: Branch) {
  const names = placeNames(world, branch)
  return {
    ...inBothSpellings({
      ...branch,
      ...names,
      branchName: branch.name,
      nameAr: branch.name,
      addressLine1: addressLine,
      addressLabel: addressLine,
      businessHours: hours.map(inBothSpellings),
    }),
    city: { id: branch.cityId, nameAr: names.cityName },
  }
}

export function branchWithFigures(world: World, organization: Organization, branch: Branch) {
  // Archived listings count neither as products nor as stock, whereas the orders below count
  // whatever their status.
  const offered = listings(world).filter(one => one.branchId === branch.id && one.status !== 'ARCHIVED')
  // The first member with this role whose branches include this one; without such a member
  // manager_name ends as null.
  const manager = organization.members.find(
    one => one.memberRole === 'branch_manager' && one.branches?.some(({ branchId }) => branchId === branch.id),
  )
  // The two stock figures have different sources: inventory_quantity adds up availableQuantity,
  // while low_stock_count asks heldOf. A listing with 5 held counts as low, one with 6 does not.
  return {
    ...branchView(world, branch),
    manager_name: people(world).find(one => one.id === manager?.personId)?.name ?? null,
    products_count: offered.length,
    orders_count: orders(world).filter(one => one.branchId === branch.id).length,
    inventory_quantity: offered.reduce((sum, one) => sum + one.availableQuantity, 0),
    low_stock_count: offered.filter(one => heldOf(world, one) <= 5).length,
  }
}

/** Some readers know a key only as addressLine1, others only as address_line_1. */
function inBothSpellings<Fields extends object>(fields: Fields): Fields {
  // Each capital and each single digit gets its own underscore, so a key ending in 12 would end in
  // _1_2.
  const snakeCase = (key: string) => key.replace(/[A-Z\d]/g, letter => `_${letter.toLowerCase()}`)
  // Keys without capitals or digits map onto themselves, so nothing is doubled. Only the top level
  // is respelled, which is why business hours are mapped one by one. The return type does not
  // mention the added keys.
  return { ...fields, ...Object.fromEntries(Object.entries(fields).map(([key, value]) => [snakeCase(key), value])) }
}

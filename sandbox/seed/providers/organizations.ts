/*
 * Builds a world's organisations with their branches and members, and offers the lookups over
 * them. The `new…` functions give complete records with defaults, over which the seeds, and later
 * `openApplication`, spread their own values; the order of those spreads decides which value wins.
 * `organizations` holds one list per world, and that list is the shared state: a registering
 * provider is pushed onto it, and `findOrganization` and `membershipsOf` search it.
 */
import { days, fromNow, nextId, perWorld, type World } from '../../server/world'
import { type CastName, castId } from '../people'
import { type Address, addressNamed, type Point, places } from '../places'
import { ownerRights } from './member-rights'
import { type BranchSeed, type OrganizationSeed, organizationSeeds } from './organization-seeds'

/** Sunday is 0. */
export interface DayHours {
  dayOfWeek: number
  openTime: string
  closeTime: string
  /**
   * The times stay filled in on a closed day, so this flag has to be checked first. `newBranch`
   * closes day 5, Friday.
   */
  isClosed: boolean
}

export interface Branch extends Address {
  id: number
  publicId: string
  name: string
  addressLine: string
  phone: string
  email: string
  latitude: number
  longitude: number
  isHeadOffice: boolean
  supportsPickup: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
  supportsMobileService: boolean
  isActive: boolean
  temporarilyClosed: boolean
  /**
   * Seeded branches derive `temporarilyClosed` from this: any text here means closed, an empty one
   * means open.
   */
  closedReason: string
  mapUrl: string
  hours: DayHours[]
}

export interface Member {
  id: number
  personId: string
  role: 'owner' | 'employee'
  /** The post as the team's pages name it, such as "branch_manager". */
  memberRole: string
  status: 'ACTIVE' | 'SUSPENDED'
  joinedAt: string
  permissions: string[]
  /** Nothing means every branch. */
  branches: { branchId: number; canManage: boolean }[] | null
}

export interface Organization {
  id: number
  /**
   * The id with a prefix, such as "org-11"; `findOrganization` accepts 11, "11" and "org-11"
   * alike.
   */
  publicId: string
  type: 'MERCHANT' | 'WORKSHOP' | 'WAREHOUSE'
  name: string
  description: string
  phone: string
  status: string
  /** A store that the office has opened has no request that could hold it. */
  suspensionReason: string
  createdAt: string
  /**
   * Starts at 7 for a MERCHANT and 0 for the other types.
   */
  returnWindowDays: number
  preparationMinutes: number
  capacityPerDay: number
  completedOrders: number
  legalName: string
  email: string
  whatsappPhone: string
  commercialRegistration: string
  logoUrl: string
  coverUrl: string
  websiteUrl: string
  isVacationMode: boolean
  vacationMessage: string
  /**
   * Both profiles are present whatever the type, so readers need no null check but must look at
   * `type` to know which one applies.
   */
  merchantProfile: ReturnType<typeof newMerchantProfile>
  workshopProfile: ReturnType<typeof newWorkshopProfile>
  branches: Branch[]
  /**
   * The owner comes first, put there by `newOrganization`; employees follow.
   */
  members: Member[]
}

/**
 * A function rather than a constant, so that organisations never share one profile object and a
 * change to one stays there.
 */
const newMerchantProfile = () => ({
  businessCategoryCode: '',
  warrantyPolicyText: '',
  returnPolicyText: '',
  deliveryPolicyText: '',
  minOrderAmount: 0,
})

const newWorkshopProfile = () => ({
  serviceModeCode: 'IN_WORKSHOP',
  defaultDiagnosisFee: 0,
  acceptsDiagnosis: true,
  acceptsInstallation: true,
  supportsEmergencyService: false,
})

/** A draft with its owner and nothing else. */
export const newOrganization = (
  world: World,
  id: number,
  type: Organization['type'],
  ownerId: string,
): Organization => ({
  id,
  publicId: `org-${id}`,
  type,
  name: '',
  description: '',
  phone: '',
  status: 'DRAFT',
  suspensionReason: '',
  createdAt: world.now().toISOString(),
  returnWindowDays: type === 'MERCHANT' ? 7 : 0,
  preparationMinutes: 0,
  capacityPerDay: 0,
  completedOrders: 0,
  legalName: '',
  email: '',
  whatsappPhone: '',
  commercialRegistration: '',
  logoUrl: '',
  coverUrl: '',
  websiteUrl: '',
  isVacationMode: false,
  vacationMessage: '',
  merchantProfile: newMerchantProfile(),
  workshopProfile: newWorkshopProfile(),
  branches: [],
  members: [
    {
      ...newEmployee(world, id * 10, ownerId, type),
      role: 'owner',
      memberRole: 'owner',
      permissions: [...ownerRights[type]],
    },
  ],
})

/** In every branch, and without rights. */
export const newEmployee = (world: World, id: number, personId: string, type: Organization['type']): Member => ({
  id,
  personId,
  role: 'employee',
  memberRole: `${type.toLowerCase()}_employee`,
  status: 'ACTIVE',
  joinedAt: world.now().toISOString(),
  permissions: [],
  branches: null,
})

/** Still without a name and a place; open from Saturday to Thursday. */
export const newBranch = (id: number, type: Organization['type']): Branch => ({
  id,
  publicId: `br-${id}`,
  name: '',
  cityId: 0,
  districtId: null,
  areaId: null,
  addressLine: '',
  phone: '',
  email: '',
  latitude: 0,
  longitude: 0,
  isHeadOffice: false,
  supportsPickup: type !== 'WAREHOUSE',
  supportsDelivery: type === 'MERCHANT',
  supportsInstallation: type === 'WORKSHOP',
  supportsMobileService: false,
  isActive: true,
  temporarilyClosed: false,
  closedReason: '',
  mapUrl: '',
  hours: [0, 1, 2, 3, 4, 5, 6].map(dayOfWeek => ({
    dayOfWeek,
    openTime: '08:00',
    closeTime: type === 'MERCHANT' ? '21:00' : '18:00',
    isClosed: dayOfWeek === 5,
  })),
})

/**
 * Both waiting stages of a request are one status for the organisation; other values pass through,
 * so REJECTED stays REJECTED.
 */
const statusOf = (verification: string) =>
  ['SUBMITTED', 'UNDER_REVIEW'].includes(verification) ? 'PENDING_REVIEW' : verification

export const organizations = perWorld(world =>
  organizationSeeds.map((seed): Organization => {
    // What remains in `own` has the same names as the organisation's fields and can be spread over
    // the draft; the parts taken out need converting first.
    const { branches, owner, employees = {}, verification = 'APPROVED', ...own } = seed
    // Comes before the staff, whose `branch` is a position in this array.
    const opened = branches.map((branch, index) => openBranch(world, seed, branch, index))
    const draft = newOrganization(world, seed.id, seed.type, castId(owner))
    // The owner has member id 110 in organisation 11, so its employees count from 111. They joined
    // 200, 155, 110 and 65 days ago in the order of their keys; a sixth would land 25 days in the
    // future.
    const staff = Object.entries(employees).map(([name, { branch, manages = false, ...post }], index): Member => {
      // Compared with undefined because position 0 is a valid branch. The position must exist in
      // the list, since a missing id leads to null below, which stands for every branch.
      const branchId = branch === undefined ? undefined : opened[branch]?.id
      return {
        ...newEmployee(world, seed.id * 10 + index + 1, castId(name as CastName), seed.type),
        ...structuredClone(post),
        joinedAt: fromNow(world, -days(200 - index * 45)),
        branches: branchId ? [{ branchId, canManage: manages }] : null,
      }
    })
    // Later entries win: the seed's values replace the draft's, then status, date, branches and
    // members are set from what was worked out above. `structuredClone` keeps worlds from changing
    // the seeds. Approved organisations are 400 minus their id days old, 389 for 11; the others
    // are two days old.
    return {
      ...draft,
      legalName: seed.name,
      commercialRegistration: `20${seed.id}-4471`,
      ...structuredClone(own),
      status: statusOf(verification),
      createdAt: fromNow(world, -days(verification === 'APPROVED' ? 400 - seed.id : 2)),
      branches: opened,
      members: [...draft.members, ...staff],
    }
  }),
)

/**
 * Offsets are thousandths of a degree: -22 north moves the branch 0.022 degrees south of its
 * city's middle. The phone is the organisation's with its last digit replaced by the branch's
 * position, so an ending of 110 becomes 111, 112 and 113. Store 14 supports installation although
 * it is no workshop, as its description promises fitting at the branch.
 */
function openBranch(world: World, seed: OrganizationSeed, branch: BranchSeed, index: number): Branch {
  const [name, place, addressLine, north, east, closedReason = ''] = branch
  const address = addressNamed(world, place)
  const city = places(world).cities.find(one => one.id === address.cityId)
  const id = seed.id * 10 + index + 1
  return {
    ...newBranch(id, seed.type),
    ...address,
    name,
    addressLine,
    phone: seed.phone.replace(/.$/, String(index + 1)),
    latitude: Number(((city?.latitude ?? 0) + north / 1000).toFixed(4)),
    longitude: Number(((city?.longitude ?? 0) + east / 1000).toFixed(4)),
    isHeadOffice: index === 0,
    temporarilyClosed: closedReason !== '',
    closedReason,
    supportsInstallation: seed.type === 'WORKSHOP' || seed.id === 14,
  }
}

interface Application extends Address, Point {
  ownerId: string
  type: 'MERCHANT' | 'WORKSHOP'
  name: string
  description: string
  phone: string
  branchName: string
  addressLine: string
}

/** The organisation of a provider who is registering; `submitVerification` puts it before the reviewers. */
export function openApplication(world: World, application: Application) {
  // Taking the owner and the place out leaves type, name, description and phone in `own`, the
  // fields that belong on the organisation itself.
  const { ownerId, branchName, addressLine, cityId, districtId, areaId, latitude, longitude, ...own } = application
  const id = nextId(world)
  const sells = own.type === 'MERCHANT'
  const branch: Branch = {
    ...newBranch(nextId(world), own.type),
    name: branchName,
    addressLine,
    cityId,
    districtId,
    areaId,
    latitude,
    longitude,
    phone: own.phone,
    isHeadOffice: true,
  }
  // `own` and the status must follow the draft, which would otherwise leave the name empty and the
  // status at DRAFT. A workshop starts with a capacity of 8 a day, a store with 0.
  const organization: Organization = {
    ...newOrganization(world, id, own.type, ownerId),
    ...own,
    status: 'PENDING_REVIEW',
    preparationMinutes: 60,
    capacityPerDay: sells ? 0 : 8,
    branches: [branch],
  }
  // From here on the lookups find it, and the caller gets the same object that is in the list.
  organizations(world).push(organization)
  return organization
}

/** The organisation with this number or public id. */
export const findOrganization = (world: World, id: unknown) =>
  organizations(world).find(one => String(one.id) === String(id) || one.publicId === id)

/** Where a person works; a suspended membership does not count. */
export const membershipsOf = (world: World, personId: string) =>
  organizations(world).flatMap(organization =>
    organization.members
      .filter(one => one.personId === personId && one.status === 'ACTIVE')
      .map(member => ({ organization, member })),
  )

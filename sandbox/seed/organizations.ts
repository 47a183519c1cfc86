import { days, fromNow, nextId, perWorld, type World } from '../server/world'
import { type BranchSeed, type OrganizationSeed, organizationSeeds } from './organization-seeds'
import { type CastName, castId } from './people'
import { type Address, addressNamed, type Point, places } from './places'

export interface Branch extends Address {
  id: number
  publicId: string
  name: string
  addressLine: string
  phone: string
  latitude: number
  longitude: number
  isHeadOffice: boolean
  supportsPickup: boolean
  supportsDelivery: boolean
  supportsInstallation: boolean
}

export interface Member {
  personId: string
  role: 'owner' | 'employee'
  permissions: string[]
  /** Nothing means every branch. */
  branches: { branchId: number; canManage: boolean }[] | null
}

export interface Organization {
  id: number
  publicId: string
  type: 'MERCHANT' | 'WORKSHOP' | 'WAREHOUSE'
  name: string
  description: string
  phone: string
  status: string
  verificationStatus: string
  createdAt: string
  returnWindowDays: number
  preparationMinutes: number
  capacityPerDay: number
  completedOrders: number
  businessHours: { dayOfWeek: number; dayName: string; openTime: string; closeTime: string; isClosed: boolean }[]
  branches: Branch[]
  members: Member[]
  /** The papers that came with the application, as they were sent. */
  documents: Record<string, unknown>[]
}

/** Everything that members of an organisation may be allowed to do. */
const ownerRights = {
  MERCHANT: [
    'merchant.products.view',
    'merchant.products.manage',
    'merchant.products.import',
    'merchant.products.images.manage',
    'merchant.branches.view',
    'merchant.branches.manage',
    'merchant.inventory.view',
    'merchant.inventory.manage',
    'merchant.inventory.adjust',
    'merchant.inventory.transfer',
    'merchant.inventory.stocktake',
    'merchant.inventory.movements.view',
    'merchant.inventory.export',
    'merchant.orders.view',
    'merchant.orders.manage',
    'merchant.reports.view',
    'merchant.employees.manage',
    'merchant.team.view',
    'merchant.settings.manage',
    'merchant.finance.view',
    'merchant.finance.manage',
    'manage_bank_accounts',
    'delivery.shipments.manage',
    'delivery.drivers.manage',
  ],
  WORKSHOP: [
    'workshop.services.manage',
    'workshop.bookings.manage',
    'workshop.service_orders.manage',
    'workshop.technicians.manage',
    'workshop.inventory.manage',
    'workshop.finance.view',
    'workshop.reports.view',
    'workshop.chats.manage',
    'workshop.notifications.manage',
    'workshop.reviews.manage',
    'workshop.warranties.manage',
    'workshop.profile.manage',
    'workshop.branches.manage',
    'workshop.employees.manage',
  ],
  WAREHOUSE: ['warehouse.inventory.manage', 'warehouse.employees.manage'],
}

const weekDays = ['الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة', 'السبت']

const usualHours = (closeTime: string) =>
  weekDays.map((dayName, dayOfWeek) => ({
    dayOfWeek,
    dayName,
    openTime: '08:00',
    closeTime,
    isClosed: dayName === 'الجمعة',
  }))

const ownerOf = (type: Organization['type'], personId: string): Member => ({
  personId,
  role: 'owner',
  permissions: [...ownerRights[type]],
  branches: null,
})

const statusOf = (verification: string) => (verification === 'UNDER_REVIEW' ? 'PENDING_REVIEW' : verification)

export const organizations = perWorld(world =>
  organizationSeeds.map((seed): Organization => {
    const { branches, owner, employees = {}, verification = 'APPROVED', ...own } = seed
    const sells = seed.type === 'MERCHANT'
    const opened = branches.map((branch, index) => openBranch(world, seed, branch, index))
    return {
      preparationMinutes: 0,
      capacityPerDay: 0,
      completedOrders: 0,
      ...own,
      publicId: `org-${seed.id}`,
      status: statusOf(verification),
      verificationStatus: verification,
      createdAt: fromNow(world, -days(verification === 'APPROVED' ? 400 - seed.id : 2)),
      returnWindowDays: sells ? 7 : 0,
      businessHours: usualHours(sells ? '21:00' : '18:00'),
      branches: opened,
      members: [
        ownerOf(seed.type, castId(owner)),
        ...Object.entries(employees).map(([name, { permissions, branch, manages = false }]): Member => {
          const branchId = branch === undefined ? undefined : opened[branch]?.id
          return {
            personId: castId(name as CastName),
            role: 'employee',
            permissions: [...permissions],
            branches: branchId ? [{ branchId, canManage: manages }] : null,
          }
        }),
      ],
      documents: [],
    }
  }),
)

function openBranch(world: World, seed: OrganizationSeed, branch: BranchSeed, index: number): Branch {
  const [name, place, addressLine, north, east] = branch
  const address = addressNamed(world, place)
  const city = places(world).cities.find(one => one.id === address.cityId)
  const id = seed.id * 10 + index + 1
  return {
    ...address,
    id,
    publicId: `br-${id}`,
    name,
    addressLine,
    phone: seed.phone.replace(/.$/, String(index + 1)),
    latitude: Number(((city?.latitude ?? 0) + north / 1000).toFixed(4)),
    longitude: Number(((city?.longitude ?? 0) + east / 1000).toFixed(4)),
    isHeadOffice: index === 0,
    supportsPickup: seed.type !== 'WAREHOUSE',
    supportsDelivery: seed.type === 'MERCHANT',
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
  documents: Record<string, unknown>[]
}

/** A provider that has just registered and now waits for the reviewers. */
export function openApplication(world: World, application: Application) {
  const { ownerId, branchName, addressLine, cityId, districtId, areaId, latitude, longitude, ...own } = application
  const id = nextId(world)
  const sells = own.type === 'MERCHANT'
  const branch: Branch = {
    id: nextId(world),
    publicId: `br-${id}`,
    name: branchName,
    addressLine,
    cityId,
    districtId,
    areaId,
    latitude,
    longitude,
    phone: own.phone,
    isHeadOffice: true,
    supportsPickup: true,
    supportsDelivery: sells,
    supportsInstallation: !sells,
  }
  organizations(world).push({
    ...own,
    id,
    publicId: `org-${id}`,
    status: 'PENDING_REVIEW',
    verificationStatus: 'PENDING_REVIEW',
    createdAt: world.now().toISOString(),
    returnWindowDays: sells ? 7 : 0,
    preparationMinutes: 60,
    capacityPerDay: sells ? 0 : 8,
    completedOrders: 0,
    businessHours: usualHours('18:00'),
    branches: [branch],
    members: [ownerOf(own.type, ownerId)],
  })
}

/** The organisation with this number or public id. */
export const findOrganization = (world: World, id: unknown) =>
  organizations(world).find(one => String(one.id) === String(id) || one.publicId === id)

export const membershipsOf = (world: World, personId: string) =>
  organizations(world).flatMap(organization =>
    organization.members.filter(one => one.personId === personId).map(member => ({ organization, member })),
  )

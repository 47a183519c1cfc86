import { days, fromNow, perWorld, type World } from '../server/world'
import { crowdId, crowdSize, passerBy } from './customers/crowd'
import { type Address, addressNamed } from './places'

export interface Person {
  id: string
  phone: string
  name: string
  email: string
  /** A deleted person stays, for the sake of their orders; their number is free again. */
  status: 'ACTIVE' | 'SUSPENDED' | 'BLOCKED' | 'DELETED'
  roles: string[]
  /** Rights of their own; those that come with an organisation stand in its list of members. */
  permissions: string[]
  locale: 'ar' | 'en'
  address: Address | null
  createdAt: string
}

/** Who can sign in, by what they do here: number, name, what the start-up table says, where they live. */
export const cast = {
  customer: ['+967771000001', 'أحمد سالم المقطري', 'customer', 'صنعاء، السبعين، حدة'],
  secondCustomer: ['+967711000002', 'نجلاء علي الحمادي', 'customer without car or place', ''],
  merchantOwner: ['+967733000003', 'عبدالله محمد النهاري', 'store owner', 'صنعاء، الصافية'],
  merchantViewer: ['+967771000004', 'مروان عبده القدسي', 'store employee, may only look', 'صنعاء، معين'],
  branchManager: ['+967781000005', 'وليد ناصر الآنسي', 'branch manager', 'صنعاء، السبعين'],
  filterStoreOwner: ['+967711000006', 'خالد يحيى الريمي', 'store owner, basic plan ends soon', 'صنعاء، الثورة'],
  adenStoreOwner: ['+967733000007', 'سامي عوض باحشوان', 'store owner in Aden', 'عدن، المنصورة'],
  workshopOwner: ['+967771000008', 'فؤاد حسن الصبري', 'workshop owner', 'صنعاء، معين'],
  bookingClerk: ['+967701000009', 'هاني قاسم الشرعبي', 'workshop employee, bookings only', 'صنعاء، معين'],
  adenWorkshopOwner: ['+967781000010', 'محسن فضل اليافعي', 'workshop owner, plan has expired', 'عدن، الشيخ عثمان'],
  warehouseUser: ['+967711000011', 'طارق أحمد السنحاني', 'warehouse', 'صنعاء، بني الحارث'],
  driver: ['+967733000012', 'سالم عبدالرب الحداد', 'driver', 'صنعاء، شعوب'],
  support: ['+967771000013', 'أمل عبدالكريم الشامي', 'support', 'صنعاء، الوحدة'],
  finance: ['+967701000014', 'ياسر علي الكبسي', 'finance', 'صنعاء، الوحدة'],
  admin: ['+967771000015', 'منى صالح العريقي', 'administrator', 'صنعاء، السبعين'],
  providerUnderReview: ['+967781000016', 'بشير ثابت الذبحاني', 'store under review', 'تعز، المظفر'],
  rejectedProvider: ['+967711000017', 'ناصر حمود الجبري', 'workshop, rejected', 'إب، الظهار'],
  storeAndWorkshopOwner: ['+967733000018', 'عمر سعيد المخلافي', 'store and workshop', 'تعز، القاهرة'],
  storeKeeper: ['+967711000031', 'عادل مهيوب السامعي', 'store employee, stock in all branches', 'صنعاء، الصافية'],
  suspendedEmployee: ['+967733000032', 'رامي صادق العبسي', 'store employee, suspended', 'صنعاء، الثورة'],
  warehouseClerk: ['+967771000033', 'جميل أحمد الحرازي', 'warehouse employee', 'صنعاء، بني الحارث'],
  newApplicant: ['+967771000041', 'عادل منصور الأهدل', 'workshop, has just applied', 'الحديدة، الحالي'],
  providerAskedForPapers: ['+967711000042', 'زياد عبدالله الورافي', 'store, must send documents', 'ذمار، عنس'],
  suspendedProvider: ['+967733000043', 'ماجد علي الضبيبي', 'store, suspended', 'صنعاء، شعوب'],
  verificationClerk: ['+967771000044', 'سمية أحمد الحيمي', 'office, verifications only', 'صنعاء، الوحدة'],
  orderClerk: ['+967771000045', 'أنور محمد العبسي', 'office, handles products and orders', 'صنعاء، الوحدة'],
  reportReader: ['+967771000046', 'لطفي عبده الحكيمي', 'office, reports only', 'صنعاء، الوحدة'],
  placesClerk: ['+967771000047', 'هدى ناجي المروني', 'office, places only', 'صنعاء، الوحدة'],
  paymentReviewer: ['+967771000048', 'وفاء يحيى الآنسي', 'office, reviews payment proofs only', 'صنعاء، الوحدة'],
} satisfies Record<string, [phone: string, name: string, label: string, home: string]>

export type CastName = keyof typeof cast

/** Whom `npm start` offers. The owner of both a store and a workshop is there only to be refused. */
export const offeredCast = Object.values(cast).filter(person => person !== cast.storeAndWorkshopOwner)

export const castId = (name: CastName) => `u-${Object.keys(cast).indexOf(name) + 1}`

export const oneTimeCode = '1234'
/** Whoever registers gets a longer one. */
export const registrationCode = '123456'

const rights: Partial<Record<CastName, { roles: string[]; permissions?: string[] }>> = {
  merchantOwner: { roles: ['merchant_owner'] },
  filterStoreOwner: { roles: ['merchant_owner'] },
  adenStoreOwner: { roles: ['merchant_owner'] },
  providerUnderReview: { roles: ['merchant_owner'] },
  merchantViewer: { roles: ['merchant_employee'] },
  branchManager: { roles: ['merchant_employee', 'branch_manager'] },
  workshopOwner: { roles: ['workshop_owner'] },
  adenWorkshopOwner: { roles: ['workshop_owner'] },
  rejectedProvider: { roles: ['workshop_owner'] },
  bookingClerk: { roles: ['workshop_employee'] },
  storeAndWorkshopOwner: { roles: ['merchant_owner', 'workshop_owner'] },
  storeKeeper: { roles: ['merchant_employee'] },
  warehouseClerk: { roles: ['warehouse'] },
  warehouseUser: { roles: ['warehouse'] },
  driver: { roles: ['driver'], permissions: ['delivery.shipments.assigned', 'delivery.shipments.status.update'] },
  support: {
    roles: ['support'],
    permissions: [
      'support.tickets.manage',
      'support.content.manage',
      'support.whatsapp.manage',
      'manage_support',
      'manage_complaints',
      'manage_reviews',
    ],
  },
  finance: {
    roles: ['finance'],
    permissions: ['view_admin_panel', 'manage_finance', 'finance.payments.review', 'manage_bank_accounts'],
  },
  newApplicant: { roles: ['workshop_owner'] },
  providerAskedForPapers: { roles: ['merchant_owner'] },
  suspendedProvider: { roles: ['merchant_owner'] },
  verificationClerk: { roles: ['admin_operations'], permissions: ['view_admin_panel', 'review_verifications'] },
  orderClerk: { roles: ['admin_operations'], permissions: ['view_admin_panel', 'admin.orders.view'] },
  reportReader: { roles: ['admin_operations'], permissions: ['view_admin_panel', 'view_reports'] },
  placesClerk: { roles: ['admin_operations'], permissions: ['view_admin_panel', 'manage_location'] },
  paymentReviewer: { roles: ['admin_operations'], permissions: ['view_admin_panel', 'finance.payments.review'] },
  admin: { roles: ['admin_super'], permissions: ['view_admin_panel', 'manage_system'] },
}

export const people = perWorld(world => [...castOf(world), ...crowdOf(world)])

const castOf = (world: World) =>
  (Object.keys(cast) as CastName[]).map((key, index): Person => {
    const [phone, name, , home] = cast[key]
    const { roles, permissions = [] } = rights[key] ?? { roles: ['customer'] }
    return {
      id: castId(key),
      phone,
      name,
      email: `u${index + 1}@brintova.example`,
      status: 'ACTIVE',
      roles: [...roles],
      permissions: [...permissions],
      locale: 'ar',
      address: home ? addressNamed(world, home) : null,
      createdAt: fromNow(world, -days(420 - index * 9)),
    }
  })

const crowdOf = (world: World) =>
  Array.from({ length: crowdSize }, (_, number): Person => {
    const { phone, name, home } = passerBy(number)
    return {
      id: crowdId(number),
      phone,
      name,
      email: number % 3 ? '' : `c${number}@brintova.example`,
      status: number === 28 ? 'BLOCKED' : number === 29 ? 'SUSPENDED' : 'ACTIVE',
      roles: ['customer'],
      permissions: [],
      locale: 'ar',
      address: addressNamed(world, home),
      createdAt: fromNow(world, -days(210 + number * 5)),
    }
  })

export const personWithId = (world: World, id: unknown) => people(world).find(person => person.id === id)

export const personWithPhone = (world: World, phone: string) =>
  people(world).find(person => person.phone === phone && person.status !== 'DELETED')

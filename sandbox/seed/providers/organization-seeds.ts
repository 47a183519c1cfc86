/*
 * Holds the organisations that a world starts with, as plain data. `organizations` turns each
 * entry into a full record: fields given here replace the defaults of a new organisation, and
 * fields left out keep them. Positions carry meaning, since ids, phones, joining dates and the
 * head office derive from the order of branches and employees, so additions belong at the end of
 * those lists. Branch ids matter beyond the organisation, because product offers name them. People
 * appear by cast name, and one person may own several organisations, as `storeAndWorkshopOwner`
 * does with 14 and 23.
 */
import type { CastName } from '../people'
import type { Member, Organization } from './organizations'

/** Name, place, street, and how many thousandths of a degree it lies north and east of the middle of its city. */
export type BranchSeed = [
  name: string,
  place: string,
  addressLine: string,
  north: number,
  east: number,
  closedFor?: string,
]

/**
 * Ids must be unique and leave room for what derives from them: branches and members are numbered
 * id times ten plus a position. Organisation 11 has branches 111 to 113, its owner is member 110
 * and its employees start at 111. Keep to nine branches and nine employees, since a tenth would
 * get 120, a number that belongs to organisation 12.
 */
export interface OrganizationSeed extends Pick<Organization, 'id' | 'type' | 'name' | 'description' | 'phone'> {
  /** The reviewers' last word; a decided organisation has it as its status too. */
  verification?: string
  /**
   * Left out, as for the workshops, it stays at the draft's 0. Omit the key rather than writing
   * undefined, which would replace the 0 when the seed is spread.
   */
  preparationMinutes?: number
  /**
   * Set for the approved workshops; elsewhere it stays 0.
   */
  capacityPerDay?: number
  /**
   * A fixed starting figure, not counted from any orders; 0 when left out.
   */
  completedOrders?: number
  /**
   * The first becomes the head office. Inserting or reordering branches changes their ids and
   * phones, and with them the targets of product offers and of the employees' `branch`.
   */
  branches: BranchSeed[]
  /**
   * Becomes the first member, in every branch, with the full `ownerRights` of the organisation's
   * type, so no permissions are listed here.
   */
  owner: CastName
  /**
   * Keyed by person, so nobody can be employed twice in one organisation. The order of the keys
   * sets the member ids and joining dates.
   */
  employees?: Partial<Record<CastName, EmployeeSeed>>
  /**
   * Replaces the empty profile as a whole instead of being merged into it, so an entry has to give
   * every field, even a `minOrderAmount` of 0.
   */
  merchantProfile?: Organization['merchantProfile']
  /**
   * Also replaced as a whole. Workshops without one, such as 22 and 23, keep the defaults: a
   * diagnosis fee of 0 and no emergency service.
   */
  workshopProfile?: Organization['workshopProfile']
}

/**
 * Without a `memberRole` the post is named after the organisation's type, such as
 * "merchant_employee"; without a `status` the employee is active.
 */
interface EmployeeSeed extends Partial<Pick<Member, 'memberRole' | 'status'>> {
  /**
   * The complete list: a new employee starts with no rights, and nothing is added for a role. That
   * is why the branch manager's delivery rights are spelled out below.
   */
  permissions: string[]
  /** Its place in the list of branches; none means all of them. */
  branch?: number
  /**
   * Takes effect only together with `branch`. An employee of all branches has no branch entry that
   * could carry the flag.
   */
  manages?: boolean
}

/**
 * Entries without `verification` count as approved. The others cover the remaining stages: 41 and
 * 43 are still with the reviewers and get the status PENDING_REVIEW, while 42, 44 and 45 take
 * REJECTED, DOCUMENTS_REQUIRED and SUSPENDED over unchanged.
 */
export const organizationSeeds: OrganizationSeed[] = [
  {
    id: 11,
    type: 'MERCHANT',
    name: 'متجر النور لقطع الغيار',
    description: 'قطع غيار أصلية وبديلة للسيارات اليابانية والكورية، مع فحص القطعة قبل التسليم.',
    phone: '+967771200110',
    preparationMinutes: 45,
    completedOrders: 312,
    branches: [
      ['الفرع الرئيسي', 'صنعاء، الصافية، شارع تعز', 'شارع تعز، جوار محطة الشرق', -22, 8],
      ['فرع حدة', 'صنعاء، السبعين، حدة', 'شارع حدة، أمام مركز الليبي', -38, -16],
      ['فرع الحصبة', 'صنعاء، الثورة، الحصبة', 'جولة الحصبة، شارع المطار', 34, 2],
    ],
    merchantProfile: {
      businessCategoryCode: 'PARTS',
      warrantyPolicyText: 'ضمان ستة أشهر على القطع الأصلية ضد عيوب التصنيع.',
      returnPolicyText: 'الإرجاع خلال 7 أيام إذا لم تُركّب القطعة وكانت في عبوتها.',
      deliveryPolicyText: 'التوصيل داخل صنعاء في اليوم نفسه، وإلى المحافظات خلال يومين.',
      minOrderAmount: 0,
    },
    owner: 'merchantOwner',
    employees: {
      merchantViewer: {
        permissions: [
          'merchant.products.view',
          'merchant.orders.view',
          'merchant.inventory.view',
          'merchant.branches.view',
          'merchant.reports.view',
          'merchant.team.view',
        ],
        branch: 0,
      },
      branchManager: {
        memberRole: 'branch_manager',
        permissions: [
          'merchant.products.view',
          'merchant.products.manage',
          'merchant.products.images.manage',
          'merchant.inventory.view',
          'merchant.inventory.manage',
          'merchant.inventory.adjust',
          'merchant.orders.view',
          'merchant.orders.manage',
          'merchant.branches.view',
          'merchant.branches.manage',
          'merchant.team.view',
          'merchant.employees.manage',
          'delivery.shipments.manage',
          'delivery.drivers.manage',
        ],
        branch: 1,
        manages: true,
      },
      storeKeeper: {
        permissions: [
          'merchant.products.view',
          'merchant.inventory.view',
          'merchant.inventory.adjust',
          'merchant.inventory.transfer',
        ],
      },
      suspendedEmployee: {
        status: 'SUSPENDED',
        permissions: ['merchant.orders.view', 'merchant.orders.manage'],
        branch: 2,
      },
    },
  },
  {
    id: 12,
    type: 'MERCHANT',
    name: 'مؤسسة سبأ للزيوت والفلاتر',
    description: 'زيوت وفلاتر وسوائل لجميع المحركات، بالجملة والتجزئة.',
    phone: '+967711200120',
    preparationMinutes: 30,
    completedOrders: 188,
    branches: [
      ['الفرع الرئيسي', 'صنعاء، الثورة، شارع المطار', 'شارع المطار، مقابل سوق الخضار', 42, 6],
      ['فرع إب', 'إب، الظهار، شارع العدين', 'شارع العدين، عمارة السلام', 3, -5],
    ],
    owner: 'filterStoreOwner',
  },
  {
    id: 13,
    type: 'MERCHANT',
    name: 'بحر العرب لقطع السيارات',
    description: 'قطع هيكل وإضاءة وكهرباء، جديدة ومستعملة نظيفة، من عدن إلى حضرموت.',
    phone: '+967733200130',
    preparationMinutes: 90,
    completedOrders: 141,
    branches: [
      ['فرع المنصورة', 'عدن، المنصورة، إنماء', 'شارع التسعين، مدخل إنماء', 32, -40],
      ['فرع المكلا', 'المكلا، مدينة المكلا، فوة', 'شارع فوة العام', -14, -60],
    ],
    owner: 'adenStoreOwner',
  },
  {
    id: 14,
    type: 'MERCHANT',
    name: 'السعيدة للإطارات والبطاريات',
    description: 'إطارات وجنوط وبطاريات مع التركيب والوزن في الفرع.',
    phone: '+967733200140',
    preparationMinutes: 60,
    completedOrders: 97,
    branches: [
      ['فرع الحوبان', 'تعز، التعزية، الحوبان', 'الحوبان، خط صنعاء', 24, 38],
      ['فرع بير باشا', 'تعز، المظفر، بير باشا', 'بير باشا، قبل الجولة', 2, -30],
    ],
    owner: 'storeAndWorkshopOwner',
  },
  {
    id: 21,
    type: 'WORKSHOP',
    name: 'ورشة الأمان لصيانة السيارات',
    description: 'ميكانيكا وفرامل وفحص كمبيوتر، بموعد مسبق وضمان على العمل.',
    phone: '+967771200210',
    capacityPerDay: 14,
    completedOrders: 226,
    branches: [
      ['ورشة الستين', 'صنعاء، معين، شارع الستين', 'شارع الستين الغربي، جوار جسر مذبح', 6, -34],
      ['ورشة شارع خولان', 'صنعاء، أزال، شارع خولان', 'شارع خولان، خلف المستشفى', -18, 26],
    ],
    workshopProfile: {
      serviceModeCode: 'IN_WORKSHOP',
      defaultDiagnosisFee: 3000,
      acceptsDiagnosis: true,
      acceptsInstallation: true,
      supportsEmergencyService: true,
    },
    owner: 'workshopOwner',
    employees: { bookingClerk: { permissions: ['workshop.bookings.manage'], branch: 0, manages: true } },
  },
  {
    id: 22,
    type: 'WORKSHOP',
    name: 'مركز صيرة الفني للسيارات',
    description: 'تكييف وتبريد وكهرباء سيارات، وزيارة منزلية داخل عدن.',
    phone: '+967781200220',
    capacityPerDay: 9,
    completedOrders: 84,
    branches: [['المركز الرئيسي', 'عدن، الشيخ عثمان، الممدارة', 'الممدارة، الشارع العام', 48, -26]],
    owner: 'adenWorkshopOwner',
  },
  {
    id: 23,
    type: 'WORKSHOP',
    name: 'ورشة الخبير للميزان والتعليق',
    description: 'وزن أذرعة وترصيص وتغيير مساعدات.',
    phone: '+967733200230',
    capacityPerDay: 11,
    completedOrders: 63,
    branches: [['ورشة عصيفرة', 'تعز، القاهرة، عصيفرة', 'عصيفرة، جوار محطة القاهرة', 14, 6]],
    owner: 'storeAndWorkshopOwner',
  },
  {
    id: 31,
    type: 'WAREHOUSE',
    name: 'مستودع الشرق المركزي',
    description: 'تخزين قطع الغيار وتجهيزها لفروع المتاجر.',
    phone: '+967711200310',
    branches: [
      ['المستودع', 'صنعاء، بني الحارث، الجراف', 'الجراف الغربي، خط عمران', 60, 4],
      ['مخزن عدن', 'عدن، المنصورة، إنماء', 'المنطقة الصناعية، خلف الميناء الجاف', 30, -44, 'جرد سنوي'],
    ],
    owner: 'warehouseUser',
    employees: { warehouseClerk: { permissions: ['warehouse.inventory.view', 'warehouse.inventory.manage'] } },
  },
  {
    id: 41,
    type: 'MERCHANT',
    name: 'متجر الوادي لقطع الغيار',
    description: 'قطع محركات ديزل.',
    phone: '+967781200410',
    verification: 'UNDER_REVIEW',
    branches: [['الفرع الرئيسي', 'تعز، المظفر، المسبح', 'المسبح، جوار الجامع', -4, -8]],
    owner: 'providerUnderReview',
  },
  {
    id: 42,
    type: 'WORKSHOP',
    name: 'ورشة الجبل الأخضر',
    description: 'سمكرة ورنج.',
    phone: '+967711200420',
    verification: 'REJECTED',
    branches: [['الورشة', 'إب، الظهار، السبل', 'السبل، خط تعز', -9, 4]],
    owner: 'rejectedProvider',
  },
  {
    id: 43,
    type: 'WORKSHOP',
    name: 'ورشة الساحل لكهرباء السيارات',
    description: 'كهرباء وتكييف.',
    phone: '+967771200430',
    verification: 'SUBMITTED',
    branches: [['الورشة', 'الحديدة، الحالي، الزهور', 'حي الزهور، شارع صنعاء', 5, 7]],
    owner: 'newApplicant',
  },
  {
    id: 44,
    type: 'MERCHANT',
    name: 'محلات الورافي للزيوت',
    description: 'زيوت وشحوم.',
    phone: '+967711200440',
    verification: 'DOCUMENTS_REQUIRED',
    branches: [['الفرع الرئيسي', 'ذمار، مدينة ذمار، حي الجامعة', 'أمام بوابة الجامعة', 6, -3]],
    owner: 'providerAskedForPapers',
  },
  {
    id: 45,
    type: 'MERCHANT',
    name: 'متجر السرعة للإكسسوارات',
    description: 'زينة وإكسسوارات.',
    phone: '+967733200450',
    verification: 'SUSPENDED',
    branches: [['الفرع الرئيسي', 'صنعاء، شعوب، سعوان', 'سعوان، الشارع العام', 20, 30]],
    owner: 'suspendedProvider',
  },
]

/** What the administration can put into a plan. */
export interface PlanFeature {
  code: string
  title_ar: string
  title_en: string
  group: string
  target_types: string[]
  module_ids: string[]
  default_enabled_for: string[]
  description_ar: string
}

const tiers = ['BASIC', 'ADVANCED', 'PRO']
const both = ['MERCHANT', 'WORKSHOP']
const store = ['MERCHANT']
const workshop = ['WORKSHOP']

// Code, titles, group, for whom, the smallest tier that has it, and what it opens.
const rows: [string, string, string, string, string[], string, string][] = [
  ['listings', 'إدارة المنتجات', 'Products', 'المنتجات', store, 'BASIC', 'merchant.listings merchant.categories'],
  ['orders', 'استقبال الطلبات', 'Orders', 'الطلبات', store, 'BASIC', 'merchant.orders'],
  ['accounts', 'حسابات الدفع', 'Payment accounts', 'المدفوعات', both, 'BASIC', 'merchant.payment_accounts'],
  ['chats', 'محادثات العملاء', 'Customer chats', 'التواصل', both, 'BASIC', 'merchant.customer_chats'],
  ['reviews', 'التقييمات', 'Reviews', 'التواصل', both, 'BASIC', 'merchant.reviews'],
  ['bookings', 'خدمات وحجوزات الورشة', 'Bookings', 'الورش', workshop, 'BASIC', 'workshop.services workshop.bookings'],
  ['inventory', 'المخزون والجرد', 'Inventory', 'التشغيل', store, 'ADVANCED', 'merchant.inventory'],
  ['branches', 'أكثر من فرع', 'Branches', 'التشغيل', both, 'ADVANCED', 'merchant.branches workshop.branches'],
  ['reports', 'التقارير والتحليلات', 'Reports', 'الإدارة', both, 'ADVANCED', 'merchant.reports'],
  ['finance', 'المركز المالي', 'Finance', 'المدفوعات', both, 'ADVANCED', 'merchant.finance merchant.invoices'],
  ['excel', 'رفع المنتجات من ملف', 'Bulk import', 'المنتجات', store, 'ADVANCED', 'merchant.bulk_import'],
  ['promotions', 'العروض والكوبونات', 'Promotions', 'التسويق', store, 'ADVANCED', 'merchant.promotions'],
  ['team', 'الموظفون والصلاحيات', 'Team', 'الإدارة', both, 'PRO', 'merchant.team workshop.team'],
  [
    'quality',
    'جودة البيانات وسجل النشاط',
    'Data quality',
    'الإدارة',
    store,
    'PRO',
    'merchant.data_quality merchant.audit_log',
  ],
]

export const planFeatures = rows.map(
  ([code, title_ar, title_en, group, target_types, smallest, modules]): PlanFeature => ({
    code,
    title_ar,
    title_en,
    group,
    target_types,
    module_ids: modules.split(' '),
    default_enabled_for: tiers.slice(tiers.indexOf(smallest)),
    description_ar: '',
  }),
)

import { SubscriptionFeatureOptionModel } from '@/data/subscriptions/subscription-plan'

export const planTiers = ['BASIC', 'ADVANCED', 'PRO'] as const
export type PlanTier = (typeof planTiers)[number]

const everybody = 'MERCHANT WORKSHOP BOTH'
const stores = 'MERCHANT BOTH'
const workshops = 'WORKSHOP BOTH'

// Code, Arabic and English title, group, for whom, the smallest tier that has it, what it opens, and its description.
// biome-ignore format: a table
const rows: [string, string, string, string, string, PlanTier, string, string][] = [
  ['store_profile', 'ظهور المتجر/الورشة في المنصة', 'Provider profile', 'الأساسيات', everybody, 'BASIC',
    'merchant.hub merchant.store_profile merchant.verification merchant.settings', 'عرض بيانات المزود وإعداداته الأساسية داخل المنصة.'],
  ['products', 'إدارة المنتجات', 'Products', 'المنتجات والطلبات', stores, 'BASIC',
    'merchant.listings merchant.categories merchant.compatibility', 'إضافة وتعديل منتجات المتجر.'],
  ['orders', 'إدارة الطلبات', 'Orders', 'المنتجات والطلبات', everybody, 'BASIC',
    'merchant.orders workshop.orders', 'استلام ومتابعة طلبات العملاء.'],
  ['payment_accounts', 'حسابات الدفع الظاهرة للعملاء', 'Payment accounts', 'المدفوعات', everybody, 'BASIC',
    'merchant.payment_accounts', 'إدارة حسابات الدفع الخاصة بالمزود.'],
  ['customer_chats', 'محادثات العملاء', 'Customer chats', 'التواصل', everybody, 'BASIC',
    'merchant.customer_chats', 'التواصل المباشر مع العملاء.'],
  ['reviews', 'التقييمات والمراجعات', 'Reviews', 'التواصل', everybody, 'BASIC',
    'merchant.reviews', 'متابعة تقييمات العملاء.'],
  ['inventory', 'إدارة المخزون والتنبيهات', 'Inventory', 'تشغيل متقدم', stores, 'ADVANCED',
    'merchant.inventory', 'تتبع الكميات والتنبيه قبل النفاد.'],
  ['branches', 'الفروع والمواقع', 'Branches', 'تشغيل متقدم', everybody, 'ADVANCED',
    'merchant.branches workshop.branches', 'إدارة أكثر من فرع أو موقع.'],
  ['reports', 'التقارير ولوحة التحليلات', 'Reports', 'الإدارة والتحليل', everybody, 'ADVANCED',
    'merchant.reports', 'إحصائيات وتقارير تشغيلية للمزود.'],
  ['finance', 'المركز المالي والتسويات', 'Finance', 'المدفوعات', everybody, 'ADVANCED',
    'merchant.finance merchant.wallet merchant.settlements merchant.invoices', 'الملخص المالي والفواتير والتسويات.'],
  ['promotions', 'العروض والخصومات', 'Promotions', 'التسويق', stores, 'ADVANCED',
    'merchant.promotions', 'إنشاء عروض وخصومات.'],
  ['bulk_import', 'استيراد المنتجات بالجملة', 'Bulk import', 'تشغيل متقدم', stores, 'ADVANCED',
    'merchant.bulk_import', 'رفع المنتجات دفعة واحدة.'],
  ['team', 'فريق العمل والصلاحيات', 'Team permissions', 'الإدارة والتحكم', everybody, 'PRO',
    'merchant.team merchant.employees.manage', 'إضافة موظفين وتحديد صلاحياتهم.'],
  ['returns_disputes', 'المرتجعات والنزاعات', 'Returns and disputes', 'المنتجات والطلبات', stores, 'PRO',
    'merchant.returns merchant.disputes', 'إدارة المرتجعات والشكاوى.'],
  ['shipments', 'الشحن والتوصيل المتقدم', 'Shipments', 'اللوجستيات', stores, 'PRO',
    'merchant.shipments', 'عمليات الشحن والتوصيل المتقدمة.'],
  ['data_quality', 'جودة البيانات وسجل العمليات', 'Data quality', 'الإدارة والتحكم', everybody, 'PRO',
    'merchant.data_quality merchant.audit_log merchant.policies', 'جودة البيانات وسياسات المزود وسجل العمليات.'],
  ['workshop_services', 'خدمات وحجوزات الورشة', 'Workshop services', 'الورش', workshops, 'BASIC',
    'workshop.services workshop.bookings workshop.orders', 'إدارة خدمات الورشة والحجوزات.'],
]

/** What plans are made of while the server's own catalogue is empty or cannot be read. */
export const builtInFeatures = rows.map(([code, titleAr, titleEn, group, targets, smallest, modules, description]) =>
  SubscriptionFeatureOptionModel.fromMap({
    code,
    title_ar: titleAr,
    title_en: titleEn,
    group,
    target_types: targets.split(' '),
    module_ids: modules.split(' '),
    default_enabled_for: planTiers.slice(planTiers.indexOf(smallest)),
    description,
  }),
)

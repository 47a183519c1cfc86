import { permissionLabel } from '@/data/organizations/team-labels'

export interface MerchantPermissionDefinition {
  key: string
  module: string
  label: string
  description: string
}

const define = (key: string, module: string, description: string): MerchantPermissionDefinition => ({
  key,
  module,
  label: permissionLabel(key),
  description,
})

/** What a store's employee can be granted, in the order of showing. */
export const permissionDefinitions = [
  define('merchant.products.view', 'المنتجات', 'مشاهدة منتجات المتجر وحالاتها وكمياتها.'),
  define('merchant.products.manage', 'المنتجات', 'إضافة وتعديل وأرشفة المنتجات وتحديث حالتها.'),
  define('merchant.products.import', 'المنتجات', 'استيراد المنتجات من Excel أو CSV.'),
  define('merchant.products.images.manage', 'المنتجات', 'رفع وتغيير صور المنتجات.'),
  define('merchant.branches.view', 'الفروع', 'مشاهدة بيانات الفروع المسموحة للموظف.'),
  define('merchant.branches.manage', 'الفروع', 'إضافة وتعديل وتفعيل أو إيقاف الفروع.'),
  define('merchant.inventory.view', 'المخزون', 'مشاهدة كميات المخزون حسب الفروع.'),
  define('merchant.inventory.manage', 'المخزون', 'صلاحية شاملة لإجراءات المخزون.'),
  define('merchant.inventory.adjust', 'المخزون', 'إضافة كمية، صرف كمية، أو تسجيل تالف.'),
  define('merchant.inventory.transfer', 'المخزون', 'نقل كميات بين فروع المتجر.'),
  define('merchant.inventory.stocktake', 'المخزون', 'تسوية الكمية الفعلية بعد الجرد.'),
  define('merchant.inventory.movements.view', 'المخزون', 'مراجعة سجل الحركات والتغييرات.'),
  define('merchant.inventory.export', 'المخزون', 'تصدير بيانات المخزون أو سجل الحركات.'),
  define('merchant.orders.view', 'الطلبات', 'مشاهدة الطلبات حسب الفروع المسموحة.'),
  define('merchant.orders.manage', 'الطلبات', 'قبول ورفض وتحديث حالات الطلبات.'),
  define('delivery.shipments.assigned', 'التوصيل', 'يشاهد الموصل الطلبات المسندة إليه فقط ويحدث حالاتها.'),
  define('delivery.shipments.status.update', 'التوصيل', 'يسمح للموصل بتحديث حالة الشحنة المسندة له فقط.'),
  define('merchant.reports.view', 'التقارير', 'عرض مؤشرات الأداء والتقارير المالية.'),
  define('merchant.employees.manage', 'الفريق', 'دعوة الموظفين وتعديل أدوارهم وصلاحياتهم وفروعهم.'),
  define('merchant.team.view', 'الفريق', 'مشاهدة الموظفين والأدوار دون تعديل.'),
  define('merchant.settings.manage', 'الإعدادات', 'تعديل ملف المتجر وسياسات البيع والتوصيل.'),
]

export const generalModule = 'عام'
export const moduleOrder = [...new Set(permissionDefinitions.map(one => one.module)), generalModule]

/** Where keys without a definition belong; the first match holds. */
export const legacyModules: [key: RegExp, module: string][] = [
  [/^merchant\.products\.|^(view|manage|publish)_products$/, 'المنتجات'],
  [/^merchant\.inventory\.|^(view|manage)_inventory$/, 'المخزون'],
  [/^merchant\.orders\.|^(view|update|manage)_orders$/, 'الطلبات'],
  [/^merchant\.branches\.|^(view|manage)_branches$/, 'الفروع'],
  [/^merchant\.(employees|team)\.|^(view_team|manage_team|manage_employees)$/, 'الفريق'],
  [/^(delivery|driver)\./, 'التوصيل'],
  [/^merchant\.reports\.|^view_reports$/, 'التقارير'],
  [/^manage_(settings|organization)$/, 'الإعدادات'],
]

export const legacyLabels = new Map(
  Object.entries({
    view_products: 'عرض المنتجات',
    manage_products: 'إدارة المنتجات',
    publish_products: 'نشر المنتجات',
    view_inventory: 'عرض المخزون',
    manage_inventory: 'إدارة المخزون',
    view_orders: 'مشاهدة الطلبات',
    manage_orders: 'إدارة الطلبات',
    update_orders: 'تحديث الطلبات',
    view_branches: 'عرض الفروع',
    manage_branches: 'إدارة الفروع',
    manage_organization: 'إدارة المؤسسة',
    view_team: 'عرض الفريق',
    manage_team: 'إدارة الفريق',
    manage_employees: 'إدارة الموظفين',
    view_reports: 'التقارير',
    manage_settings: 'الإعدادات',
  }),
)

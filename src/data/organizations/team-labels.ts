const permissionLabels = new Map(
  Object.entries({
    'merchant.products.view': 'عرض المنتجات',
    'merchant.products.manage': 'إدارة المنتجات',
    'merchant.products.import': 'استيراد المنتجات',
    'merchant.products.images.manage': 'إدارة صور المنتجات',
    'merchant.branches.view': 'عرض الفروع',
    'merchant.branches.manage': 'إدارة الفروع',
    'merchant.inventory.view': 'عرض المخزون',
    'merchant.inventory.manage': 'إدارة المخزون',
    'merchant.inventory.adjust': 'إضافة وخصم الكميات',
    'merchant.inventory.transfer': 'تحويل بين الفروع',
    'merchant.inventory.stocktake': 'الجرد والتسوية',
    'merchant.inventory.movements.view': 'عرض سجل الحركات',
    'merchant.inventory.export': 'تصدير المخزون',
    'merchant.orders.view': 'عرض الطلبات',
    'merchant.orders.manage': 'إدارة الطلبات',
    'merchant.reports.view': 'عرض التقارير',
    'merchant.employees.manage': 'إدارة الموظفين والصلاحيات',
    'merchant.team.view': 'عرض الفريق',
    'merchant.settings.manage': 'إدارة الإعدادات',
    'delivery.shipments.assigned': 'طلبات التوصيل المسندة',
    'delivery.shipments.status.update': 'تحديث حالة التوصيل',
    'delivery.shipments.manage': 'إدارة الشحنات',
    'delivery.drivers.manage': 'إدارة الموصلين',
    'workshop.services.manage': 'إدارة خدمات الورشة',
    'workshop.bookings.manage': 'إدارة الحجوزات والمواعيد',
    'workshop.service_orders.manage': 'إدارة أوامر الصيانة',
    'workshop.technicians.manage': 'إدارة الفنيين والجداول والإجازات',
    'workshop.inventory.manage': 'إدارة مخزون الورشة',
    'workshop.finance.view': 'عرض مالية الورشة',
    'workshop.reports.view': 'عرض تقارير الورشة',
    'workshop.chats.manage': 'إدارة محادثات الورشة',
    'workshop.notifications.manage': 'إدارة إشعارات الورشة',
    'workshop.reviews.manage': 'إدارة تقييمات الورشة والردود',
    'workshop.warranties.manage': 'إدارة الضمان وإعادة الصيانة',
    'workshop.profile.manage': 'إدارة ملف الورشة',
    'workshop.branches.manage': 'إدارة فروع الورشة',
    'workshop.employees.manage': 'إدارة موظفي الورشة',
    'finance.payments.review': 'مراجعة الدفعات',
    'warehouse.inventory.view': 'عرض مخزون المستودع',
    'warehouse.inventory.manage': 'إدارة مخزون المستودع',
    'warehouse.employees.manage': 'إدارة موظفي المستودع',
  }),
)

export const permissionLabel = (code: string) => permissionLabels.get(code) ?? code

export function postLabel(role: string) {
  if (/owner$/i.test(role)) return 'مالك'
  if (/^branch_manager$/i.test(role)) return 'مدير فرع'
  if (/driver$/i.test(role)) return 'موصل'
  return !role || /(employee|staff)$/i.test(role) ? 'موظف' : role
}

export const memberStatusLabel = (status: string) =>
  status === 'ACTIVE' ? 'نشط' : status === 'SUSPENDED' ? 'موقوف' : status || 'غير محدد'

/** Beside the number of a new employee: whoever works for a store or workshop has no customer's pages. */
export const ownNumberNote = 'إن كان يشتري من برنتوفا بهذا الرقم، فلا يفتح طلباته ومحفظته ما دام في فريقك.'

import { type MerchantPermissionOptionModel, MerchantPermissionPolicy } from './permission-policy'

export interface MerchantRoleTemplate {
  code: string
  name: string
  description: string
  permissions: readonly string[]
}

const driving = ['delivery.shipments.assigned', 'delivery.shipments.status.update']

export const roleTemplates: readonly MerchantRoleTemplate[] = [
  {
    code: 'branch_manager',
    name: 'مدير فرع',
    description: 'يدير عمليات الفروع المسندة له فقط: المنتجات والمخزون والطلبات والتقارير التشغيلية.',
    permissions: [
      'merchant.products.view',
      'merchant.products.manage',
      'merchant.products.images.manage',
      'merchant.inventory.view',
      'merchant.inventory.manage',
      'merchant.inventory.adjust',
      'merchant.inventory.movements.view',
      'merchant.orders.view',
      'merchant.orders.manage',
      'merchant.reports.view',
      'merchant.branches.manage',
      'merchant.team.view',
      'merchant.employees.manage',
      'delivery.shipments.manage',
      'delivery.drivers.manage',
      ...driving,
    ],
  },
  {
    code: 'driver',
    name: 'موصل',
    description: 'يدخل إلى التطبيق كموصل ويشاهد الطلبات المسندة إليه فقط مع إمكانية تحديث حالة التوصيل.',
    permissions: driving,
  },
]

export const roleOptions = roleTemplates.map(({ code, name }) => ({ value: code, label: name }))

export const templateOf = (role: string) => roleTemplates.find(template => template.code === role)

/** What a role grants of the offered rights; nothing when it has no template. */
export const permissionsOfRole = (role: string, options: readonly MerchantPermissionOptionModel[]) =>
  MerchantPermissionPolicy.onlyAvailable(templateOf(role)?.permissions ?? [], options)

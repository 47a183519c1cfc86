import { permissionLabel } from '@/data/organizations/team-labels'

/** The rights that a workshop words in its own way. */
const ownLabels = new Map([
  ['finance.accounting.manage', 'إدارة الحسابات'],
  ['delivery.fees.manage', 'إدارة رسوم التوصيل'],
  ['delivery.shipments.assigned', 'عرض الشحنات المسندة'],
  ['delivery.shipments.status.update', 'تحديث حالة الشحنات'],
])

export const workshopRightLabel = (code: string) => ownLabels.get(code) ?? permissionLabel(code)

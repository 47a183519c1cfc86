import { deliveryDay } from '@/data/logistics/delivery-day'
import { canAssignMerchantOrderToDriver } from '@/data/merchant/orders/order-rules'
import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { findMerchantShipmentForOrder } from '@/data/merchant/shipments/shipment-for-order'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { isolate } from '@/ui/text/isolate'
import { showMerchantDriverAssignmentDialog } from '../driver-assignment-dialog'
import { followOthers, useDriverName, useMayAssignDrivers } from '../order-work'
import type { OfOrder } from './order-sections'

export function DeliveryAssignmentCard({ order, managesBranch }: OfOrder & { managesBranch: boolean }) {
  const mayAssign = useMayAssignDrivers() && managesBranch
  const shipping = usePageData(merchantShipmentsQuery(), followOthers)
  const shipment = findMerchantShipmentForOrder(shipping.data?.shipments ?? [], order)
  const [driverName, noteDriver] = useDriverName(shipment?.driverName ?? '')
  const isPending = order.status === 'PENDING'
  const newDay = deliveryDay(shipment?.scheduledDeliveryAt ?? '')
  // After a delivery that failed the order stays out, but another driver may take it.
  const isBack = order.status === 'OUT_FOR_DELIVERY' && shipment?.isInStore

  function carrier() {
    if (driverName) return `الموصل: ${driverName}`
    if (shipment?.shippingCompanyName) return `شركة الشحن: ${shipment.shippingCompanyName}`
    if (shipping.data) return 'لم يتم إسناد موصل بعد'
    return shipping.error ? 'تعذر تحميل بيانات الموصل' : 'جاري التحميل...'
  }

  function advice() {
    if (!mayAssign) return 'لا تملك صلاحية إدارة الموصلين والشحن لهذا المتجر.'
    if (isPending) return 'اقبل الطلب أولاً، ثم اختر موصلًا من نفس الفرع أو المحافظة.'
    return 'تظهر القائمة موصلي المتجر المتاحين مع فلترة حسب فرع الطلب والمحافظة.'
  }

  return (
    <AppPanel title="إسناد التوصيل">
      <p className="font-bold">{isolate(carrier())}</p>
      {newDay && <p className="font-bold text-warning">{isolate(`الموعد الجديد ${newDay}`)}</p>}
      <p className="text-sm text-muted">{advice()}</p>
      {mayAssign && (
        <AppButton
          small
          tone="soft"
          className="mt-3"
          label={driverName ? 'تغيير الموصل' : isPending ? 'اقبل الطلب أولاً' : 'إسناد إلى موصل'}
          disabled={!isBack && !canAssignMerchantOrderToDriver(order)}
          onPress={async () => noteDriver(await showMerchantDriverAssignmentDialog(order))}
        />
      )}
    </AppPanel>
  )
}

import { trackingLabels } from '@/data/orders/order-labels'
import { ordersQuery } from '@/data/orders/orders-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppTile } from '@/ui/cards/app-tile'
import { AppEmptyState } from '@/ui/feedback/states'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import { orderRoutes } from '../order-routes'

export function PickOrderForTracking() {
  const orders = usePageData(ordersQuery())
  return (
    <AppScaffold title="اختر طلبًا للتتبع">
      <PageState of={orders} errorTitle="تعذر تحميل الطلبات">
        {({ signInRequired, orders: all }) => {
          const trackable = all.filter(order => order.canTrack)
          if (signInRequired) {
            return (
              <AppEmptyState
                icon={LockIcon}
                title="سجل دخولك لتتبع الشحنات"
                message="التتبع مرتبط بحسابك وطلباتك."
                actionLabel="تسجيل الدخول"
                actionHref="/login"
              />
            )
          }
          if (!trackable.length) {
            return (
              <AppEmptyState
                icon={TruckIcon}
                title="لا توجد شحنات قابلة للتتبع"
                message="ستظهر الشحنات بعد تأكيد الطلب وتجهيزه."
                actionLabel="طلباتي"
                actionHref={orderRoutes.list}
              />
            )
          }
          return (
            <AppCard padding="px-4" className="divide-y divide-line">
              {trackable.map(order => (
                <AppTile
                  key={order.id}
                  icon={TruckIcon}
                  title={order.orderNumber}
                  text={`${order.merchantName} • ${trackingLabels.status(order.status, !order.isDelivery)}`}
                  href={orderRoutes.tracking(order.id)}
                />
              ))}
            </AppCard>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

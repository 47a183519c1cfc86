import { counted } from '@/core/format/counted'
import type { MerchantRecentOrder } from '@/data/merchant/dashboard/merchant-dashboard'
import type { MerchantNotificationModel } from '@/data/notifications/merchant-notifications'
import type { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { allOrders } from '@/shell/navigation/paths'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppEmptyState } from '@/ui/feedback/states'
import { isolate } from '@/ui/text/isolate'
import ListIcon from '~icons/material-symbols/format-list-bulleted-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import PremiumIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { figure, hubStatusLabel } from './hub-rules'

export function RecentOrdersCard({ orders }: { orders: MerchantRecentOrder[] }) {
  return (
    <AppPanel title="أحدث الطلبات" icon={ListIcon}>
      {orders.length ? (
        <>
          {orders.slice(0, 3).map(order => (
            <div key={order.id || order.orderNumber} className="border-b border-line">
              <AppTile
                title={`#${order.orderNumber} - ${order.customerName}`}
                text={`${counted(order.itemsCount, 'قطعة', 'قطع')} • ${hubStatusLabel(order.status)}`}
                trailing={<span className="font-bold text-primary-ink">{figure(order.totalAmount)}</span>}
                href={allOrders}
              />
            </div>
          ))}
          <AppButton small tone="soft" label="عرض كل الطلبات" href={allOrders} className="mt-3" />
        </>
      ) : (
        <AppEmptyState title="لا توجد طلبات حديثة" />
      )}
    </AppPanel>
  )
}

export function RecentNotificationsCard({ notifications }: { notifications: MerchantNotificationModel[] }) {
  return (
    <AppPanel title="أحدث الإشعارات" icon={BellIcon}>
      {notifications.slice(0, 3).map(({ title, message, isUrgent, isRead }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
        <div key={index} className="border-b border-line">
          <AppTile
            icon={isUrgent ? WarningIcon : BellIcon}
            title={title}
            text={<span className="line-clamp-1">{isolate(message)}</span>}
            trailing={
              !isRead && <span role="img" aria-label="غير مقروء" className="size-2.5 rounded-full bg-primary" />
            }
            href="/merchant/notifications"
          />
        </div>
      ))}
      <AppButton small tone="soft" label="فتح مركز المهام" href="/merchant/notifications" className="mt-3" />
    </AppPanel>
  )
}

export function PackageCard({ plan }: { plan: MerchantSubscriptionStatus }) {
  const usable = plan.hasActiveUsableSubscription
  return (
    <AppCard tone={usable ? 'success' : 'warning'} padding="px-4" className="self-start">
      <AppTile
        leading={<AppIconContainer icon={usable ? PremiumIcon : PendingIcon} tone={usable ? 'success' : 'warning'} />}
        title={plan.subscription?.planName.trim() || 'لا توجد باقة نشطة'}
        text={
          usable
            ? `${counted(plan.allowedModuleIds.size, 'ميزة متاحة', 'ميزات متاحة')} في الباقة`
            : 'اضغط لمراجعة الاشتراك'
        }
        href="/provider-onboarding/subscription"
      />
    </AppCard>
  )
}

import { counted } from '@/core/format/counted'
import { cardLabels } from '@/data/orders/order-labels'
import { isPaid, type OrderSummaryModel } from '@/data/orders/order-summary'
import { openPage } from '@/ui/buttons/app-link'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { RowAction } from '@/ui/lists/app-actions'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { ItemsPreview } from './order-card-parts'
import { orderStatusLook } from './order-status-look'

interface OrderMoreProps {
  order: OrderSummaryModel
  actions: readonly RowAction[]
}

/** What the order's card has no room for, and what else can be done with the order. */
export async function showMore({ order, actions }: OrderMoreProps) {
  const action = await ask<OrderMoreProps, RowAction>(OrderMore, { order, actions })
  if (action?.href) openPage(action.href)
  else action?.onPress?.()
}

function OrderMore({ order, actions, answer }: OrderMoreProps & Asked<RowAction>) {
  return (
    <AppDialog kind="sheet" title={`الطلب ${order.orderNumber}`} onDismiss={() => answer()}>
      <div className="grid gap-3">
        <AppCardStatusList
          items={[
            { icon: ChecklistIcon, label: cardLabels.status(order.status), tone: orderStatusLook(order.status).tone },
            {
              icon: PaymentIcon,
              label: cardLabels.payment(order.paymentStatus),
              tone: isPaid(order) ? 'success' : 'warning',
            },
            {
              icon: order.isDelivery ? TruckIcon : StoreIcon,
              label: cardLabels.fulfillment(order.fulfillmentMethod),
              tone: 'primary',
            },
            { icon: BoxIcon, label: counted(order.totalQuantity || order.itemCount, 'قطعة', 'قطع') },
          ]}
        />
        <ItemsPreview items={order.items} />
        {order.cancellationReason && <AppNotice tone="danger">{`سبب الإلغاء: ${order.cancellationReason}`}</AppNotice>}
        <div className="divide-y divide-line">
          {actions.map(action => (
            <AppTile
              key={action.label}
              title={action.label}
              danger={action.danger}
              onPress={(action.onPress || action.href) && (() => answer(action))}
            />
          ))}
        </div>
      </div>
    </AppDialog>
  )
}

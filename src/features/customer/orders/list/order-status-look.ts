import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import BlockIcon from '~icons/material-symbols/block'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import BagIcon from '~icons/material-symbols/shopping-bag-outline'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

/** The last step that an order of this status has reached: new, confirmed, prepared, handed over. */
const looks: Record<string, [icon: Icon, tone: AppCardStatusTone, step: number]> = {
  PENDING: [PendingIcon, 'warning', 0],
  CREATED: [PendingIcon, 'warning', 0],
  CONFIRMED: [VerifiedIcon, 'primary', 1],
  PROCESSING: [BoxIcon, 'info', 2],
  PREPARING: [BoxIcon, 'info', 2],
  READY: [BagIcon, 'success', 3],
  READY_FOR_PICKUP: [BagIcon, 'success', 3],
  SHIPPED: [TruckIcon, 'success', 3],
  DELIVERING: [TruckIcon, 'success', 3],
  OUT_FOR_DELIVERY: [TruckIcon, 'success', 3],
  DELIVERED: [CheckIcon, 'success', 3],
  COMPLETED: [CheckIcon, 'success', 3],
  REJECTED: [BlockIcon, 'error', 0],
  CANCELLED: [CancelIcon, 'error', 0],
  CANCELED: [CancelIcon, 'error', 0],
}

export function orderStatusLook(status: string) {
  const [icon, tone, step] = looks[status.toUpperCase()] ?? [ReceiptIcon, 'neutral' as const, 0]
  return { icon, tone, step }
}

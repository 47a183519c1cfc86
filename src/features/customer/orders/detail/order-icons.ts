import BlockIcon from '~icons/material-symbols/block'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import HandymanIcon from '~icons/material-symbols/handyman-outline'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import ScheduleIcon from '~icons/material-symbols/schedule-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

const icons = {
  PENDING: ScheduleIcon,
  CONFIRMED: VerifiedIcon,
  PREPARING: HandymanIcon,
  PROCESSING: HandymanIcon,
  READY_FOR_PICKUP: StoreIcon,
  OUT_FOR_DELIVERY: TruckIcon,
  DELIVERED: CheckIcon,
  COMPLETED: CheckIcon,
  CANCELLED: CancelIcon,
  REJECTED: BlockIcon,
}

export const orderStatusIcon = (status: string) => icons[status.toUpperCase() as keyof typeof icons] ?? ReceiptIcon

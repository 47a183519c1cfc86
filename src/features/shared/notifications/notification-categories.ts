import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import WorkshopIcon from '~icons/material-symbols/build-circle-outline-rounded'
import ChatIcon from '~icons/material-symbols/forum-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import OrderIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import ReviewIcon from '~icons/material-symbols/reviews-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import ApprovalIcon from '~icons/material-symbols/verified-user-outline-rounded'
import PlanIcon from '~icons/material-symbols/workspace-premium-outline-rounded'

type Look = [codes: string, label: string, icon: Icon, tone: AppCardStatusTone]

const general: Look = ['GENERAL', 'عام', BellIcon, 'neutral']

/** In the order of the filter's chips; the first code of a row is the one that the server is asked for. */
const looks: Look[] = [
  ['ALL', 'الكل', BellIcon, 'primary'],
  ['ORDER ORDERS', 'الطلبات', OrderIcon, 'primary'],
  ['CHAT CHATS MESSAGE', 'المحادثات', ChatIcon, 'info'],
  ['DELIVERY SHIPMENT', 'التوصيل', TruckIcon, 'success'],
  ['APPROVAL ADMIN', 'الاعتمادات', ApprovalIcon, 'info'],
  ['SUBSCRIPTION', 'الاشتراكات', PlanIcon, 'info'],
  ['PAYMENT', 'المدفوعات', WalletIcon, 'success'],
  ['WALLET', 'المحفظة', WalletIcon, 'success'],
  ['WORKSHOP', 'الورش', WorkshopIcon, 'info'],
  ['PROMOTION PROMOTIONS MARKETING', 'العروض', OfferIcon, 'warning'],
  ['SUPPORT', 'الدعم', SupportIcon, 'info'],
  ['REVIEW', 'التقييمات', ReviewIcon, 'warning'],
  ['SECURITY', 'الأمان', SecurityIcon, 'error'],
  ['INVENTORY', 'المخزون', StockIcon, 'warning'],
  general,
]

export function categoryLook(code: string) {
  const [, label, icon, tone] = looks.find(([codes]) => codes.split(' ').includes(code)) ?? general
  return { label, icon, tone }
}

export function categoryChoices(counts?: Readonly<Record<string, number>>) {
  const total = Object.values(counts ?? {}).reduce((sum, count) => sum + count, 0)
  const countOf = (code: string) => (code === 'ALL' ? total : (counts?.[code] ?? 0))
  return looks
    .map(([codes, label]) => ({ value: codes.split(' ')[0] ?? '', label }))
    .filter(({ value }) => value !== 'INVENTORY')
    .map(choice => ({ ...choice, count: counts ? countOf(choice.value) : ('…' as const) }))
}

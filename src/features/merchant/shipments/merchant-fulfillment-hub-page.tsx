import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { useOpens } from '@/shell/rights/use-rights'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import CampaignIcon from '~icons/material-symbols/campaign-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'

const doors = [
  { title: 'مدفوعات الطلبات', href: '/merchant/payments', icon: PaymentIcon },
  { title: 'شحنات التاجر', href: '/merchant/shipments', icon: TruckIcon },
  { title: 'حملات الاحتفاظ', href: '/merchant/retention', icon: CampaignIcon },
] as const

export function MerchantFulfillmentHubPage() {
  const opens = useOpens()
  return (
    <DashboardShell sections title="عمليات التاجر">
      <AppPanel title="الدفع والتوصيل" subtitle="طلبات متجرك وشحناته ومدفوعاته." className="max-w-2xl">
        <div className="divide-y divide-line">
          {doors.map(door => opens(door.href) && <AppTile key={door.href} {...door} />)}
        </div>
      </AppPanel>
    </DashboardShell>
  )
}

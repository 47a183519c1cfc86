import type { ComponentProps } from 'react'
import { formatMoney } from '@/core/format/number'
import { DashboardShell } from '@/shell/frame/dashboard-shell'

type MerchantScaffoldProps = Omit<ComponentProps<typeof DashboardShell>, 'area'>

/** The frame of a store's page, shown only when the plan holds it. `actions` are icon buttons in the top bar. */
export function MerchantDashboardScaffold(props: MerchantScaffoldProps) {
  return <DashboardShell {...props} area={location.pathname.startsWith('/workshop') ? 'workshop' : 'merchant'} />
}

/** The same for a page of sections, one below the other. */
export function MerchantManagementScaffold({ children, ...frame }: MerchantScaffoldProps) {
  return (
    <MerchantDashboardScaffold {...frame}>
      <div className="grid grid-cols-1 gap-4">{children}</div>
    </MerchantDashboardScaffold>
  )
}

/** 1500 YER, 12.50 YER */
export const merchantMoney = (amount: number, currency: string) => formatMoney(amount, currency, { decimals: 2 })

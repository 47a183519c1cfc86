import { useEffect } from 'react'
import { merchantPaymentsQuery } from '@/data/merchant/finance/merchant-finance-queries'
import {
  currentSubscriptionQuery,
  merchantPaymentAccountsQuery,
  merchantPaymentProofsQuery,
  subscriptionHistoryQuery,
} from '@/data/subscriptions/subscriptions-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTabs } from '@/ui/layout/app-tabs'
import { AccountsTab } from './accounts-tab'
import { PaymentsTab } from './payments-tab'
import { SubscriptionTab } from './subscription-tab'

const tabs = [
  { value: 'subscription', label: 'اشتراكي' },
  { value: 'accounts', label: 'حساباتي للعملاء' },
  { value: 'orderPayments', label: 'سندات العملاء' },
]

export function MerchantPaymentsPage() {
  const view = useFilters('merchant-payments-tab', { tab: 'subscription' })
  const filters = useFilters('merchant-payments', { q: '', status: 'ALL' })
  const status = usePageData(currentSubscriptionQuery())
  const history = usePageData(subscriptionHistoryQuery())
  const accounts = usePageData(merchantPaymentAccountsQuery())
  const proofs = usePageData(merchantPaymentProofsQuery())
  const payments = usePageData(merchantPaymentsQuery())
  const { tab } = view.values
  // The hub leads to the accounts at once.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, on arrival
  useEffect(() => {
    const asked = new URLSearchParams(location.search).get('tab')
    if (!asked) return
    view.set({ tab: asked })
    window.history.replaceState(window.history.state, '', location.pathname)
  }, [])

  return (
    <DashboardShell
      sections
      title="الاشتراك ومدفوعات العملاء"
      subtitle="هنا تدير اشتراكك في المنصة وحساباتك التي تظهر للعملاء عند الدفع، وتتابع سندات الطلبات الخاصة بك."
      onRefresh={() => Promise.all([status, history, accounts, proofs, payments].map(source => source.reload()))}
    >
      <AppTabs label="الاشتراك والمدفوعات" tabs={tabs} {...view.field('tab')} />
      {tab === 'orderPayments' ? (
        <PaymentsTab payments={payments} proofsCount={proofs.data?.length} filters={filters} />
      ) : (
        <PageState of={status} errorTitle="تعذر تحميل الاشتراك">
          {status =>
            tab === 'accounts' ? (
              <AccountsTab accounts={accounts} isOpen={status.hasActiveUsableSubscription} />
            ) : (
              <SubscriptionTab status={status} history={history} />
            )
          }
        </PageState>
      )}
      <AppNotice>
        {
          'تربح المنصة من اشتراكات المتاجر والورش فقط. مدفوعات العملاء تذهب إلى حساباتك التي تضيفها هنا، ولا تُخصم عمولة من الطلبات.'
        }
      </AppNotice>
    </DashboardShell>
  )
}

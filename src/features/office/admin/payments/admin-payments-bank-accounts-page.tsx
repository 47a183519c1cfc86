import { tr } from '@/core/texts/texts'
import { figure } from '@/data/admin/payments/payment-labels'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { LoadingLine } from '@/ui/feedback/loading-line'
import { AppTabs } from '@/ui/layout/app-tabs'
import WalletIcon from '~icons/material-symbols/account-balance-wallet'
import { AccountsTab } from './accounts/accounts-tab'
import { OverviewTab } from './overview-tab'
import { PaymentFilterBar } from './payment-filter-bar'
import { PaymentsTab } from './payments/payments-tab'
import { ProfitsTab } from './profits/profits-tab'
import { type Loaded, type PaymentSources, usePaymentSources, usePaymentsView } from './use-payments-page'

const sourceNames = {
  payments: 'المدفوعات',
  proofs: 'إثباتات الدفع',
  refunds: 'الاستردادات',
  settlements: 'التسويات',
  balances: 'الأرصدة',
  transactions: 'الحركات المالية',
  suggestions: 'اقتراحات الإيداع',
  dashboard: 'الملخص',
  policy: 'سياسة العمولات',
  flowPreview: 'مثال العمولة',
  storeRows: 'المتاجر والورش',
  accounts: 'الحسابات البنكية',
  chosenAccounts: 'الحسابات البنكية',
}

const contents = { overview: OverviewTab, payments: PaymentsTab, profits: ProfitsTab, bankAccounts: AccountsTab }
type Tab = keyof typeof contents
const firstTab: { tab: Tab } = { tab: 'overview' }

export function AdminPaymentsBankAccountsPage() {
  const sources = usePaymentSources()
  const { page } = sources
  const tab = useFilters('admin-payments.tab', firstTab).field('tab')
  return (
    <AppScaffold title={tr('admin.paymentsAccounts.title')} onRefresh={page.reload} refreshLabel={tr('common.refresh')}>
      {page.data && page.loading && <LoadingLine />}
      <SourcesNotice of={page} names={sourceNames} />
      <PageState of={page} errorTitle="تعذر تحميل إدارة المدفوعات">
        {loaded => <PaymentsCentre loaded={loaded} sources={sources} tab={tab} />}
      </PageState>
    </AppScaffold>
  )
}

interface PaymentsCentreProps {
  loaded: Loaded
  sources: PaymentSources
  tab: { value: Tab; onChange: (tab: Tab) => void }
}

function PaymentsCentre({ loaded, sources, tab }: PaymentsCentreProps) {
  const view = usePaymentsView(loaded, sources)
  const { stats, lists } = view
  const Content = contents[tab.value]
  return (
    <div className="grid grid-cols-1 gap-3">
      <AppCommerceHero
        low
        icon={WalletIcon}
        title="مراقبة المدفوعات والأرباح"
        subtitle="تابع من دفع، العمولة، الخصم، المتجر، الورشة، الفرع، المدينة، ونوع التحويل."
      >
        <AppHeroFigures
          figures={[
            [figure(stats.totalPaid), 'إجمالي المدفوع'],
            [figure(stats.platformProfit), 'ربح المنصة'],
            [figure(stats.discounts), 'الخصومات'],
            [figure(stats.commissions), 'عمولات'],
          ]}
        />
      </AppCommerceHero>
      <div>
        <PaymentFilterBar filters={sources.filters} onApply={sources.applySearch} view={view} />
        <AppTabs<Tab>
          label="أقسام إدارة المدفوعات"
          tabs={[
            { value: 'overview', label: 'الملخص', count: stats.confirmedCount },
            { value: 'payments', label: 'المدفوعات', count: lists.payments?.length },
            { value: 'profits', label: 'الأرباح والعمولات', count: lists.balances?.length },
            { value: 'bankAccounts', label: 'الحسابات البنكية', count: view.accountCount },
          ]}
          {...tab}
        />
      </div>
      <Content view={view} />
    </div>
  )
}

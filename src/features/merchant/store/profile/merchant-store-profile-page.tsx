import { merchantBankAccountsQuery } from '@/data/merchant/finance/merchant-finance-queries'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { storeLocationQuery } from '@/data/organizations/organizations-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import DoneIcon from '~icons/material-symbols/check-circle-rounded'
import OpenIcon from '~icons/material-symbols/circle-outline'
import { BankAccountsPanel } from './bank-accounts-panel'
import { IdentityForm } from './identity-form'
import { buildLocalReadiness, type MerchantReadinessModel } from './readiness'
import { StoreLocationPanel } from './store-location-panel'

export function MerchantStoreProfilePage() {
  const store = usePageData(merchantOrganizationQuery())
  const accounts = usePageData(merchantBankAccountsQuery())
  const location = usePageData(storeLocationQuery())
  return (
    <DashboardShell
      sections
      title="ملف المتجر"
      subtitle="بيانات الهوية، الحسابات البنكية، وجاهزية الإطلاق"
      onRefresh={() => Promise.all([store.reload(), accounts.reload(), location.reload()])}
    >
      <PageState of={store} errorTitle="تعذر تحميل ملف المتجر">
        {store => (
          <>
            <ReadinessCard {...buildLocalReadiness(store, accounts.data?.length)} />
            <StoreLocationPanel location={location} />
            <IdentityForm store={store} />
            <BankAccountsPanel accounts={accounts} />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

function ReadinessCard({ items, completionPercent }: MerchantReadinessModel) {
  return (
    <AppPanel title={`جاهزية المتجر للإطلاق: ${completionPercent}%`} stack>
      <AppProgressBar label="جاهزية المتجر للإطلاق" value={completionPercent} />
      <ul className="grid grid-cols-1 gap-x-6 gap-y-2 text-sm sm:grid-cols-2 xl:grid-cols-3">
        {items.map(({ title, done, description }) => (
          <li key={title} className="flex gap-2">
            {done ? (
              <DoneIcon role="img" aria-label="مكتمل" className="size-5 shrink-0 text-success" />
            ) : (
              <OpenIcon role="img" aria-label="غير مكتمل" className="size-5 shrink-0 text-warning" />
            )}
            <div>
              <div className="font-bold">{title}</div>
              <div className="text-muted">{description}</div>
            </div>
          </li>
        ))}
      </ul>
    </AppPanel>
  )
}

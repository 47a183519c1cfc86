import { useState } from 'react'
import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { makesQuery, modelsQuery } from '@/data/vehicles/vehicles-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { Spinner } from '@/ui/feedback/spinner'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import FitsIcon from '~icons/material-symbols/check-circle-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import IssueIcon from '~icons/material-symbols/report-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { AsyncDropdown } from '../form/async-dropdown'
import { detailsAddress } from '../listing-parts'

export function MerchantCompatibilityManagerPage() {
  const page = usePageData(merchantListingsQuery())
  return (
    <DashboardShell
      sections
      title="توافق القطع"
      subtitle="مراجعة توافق المنتجات مع السيارات لتحسين نتائج العملاء"
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحميل التوافق">
        {listings => {
          const lacking = listings.filter(listing => !listing.compatibilityText)
          return (
            <>
              <EnterpriseResponsiveGrid>
                <DashboardMetricCard icon={FitsIcon} label="لديها توافق" value={listings.length - lacking.length} />
                <DashboardMetricCard icon={IssueIcon} tone="warning" label="تحتاج توافق" value={lacking.length} />
              </EnterpriseResponsiveGrid>
              <CarReference />
              <AppList
                label="تحتاج توافق"
                rows={lacking}
                keyOf={listing => listing.id}
                card={listing => (
                  <AppCard label={listing.title} href={detailsAddress(listing)}>
                    <b>{isolate(listing.title)}</b>
                    {listing.partNumber && (
                      <p className="text-sm text-muted">{isolate(`رقم القطعة: ${listing.partNumber}`)}</p>
                    )}
                    <p className="text-sm text-muted">لم تُحدد السيارات التي تناسبها</p>
                  </AppCard>
                )}
                empty={
                  <AppEmptyState
                    icon={VerifiedIcon}
                    title="كل المنتجات محددة التوافق"
                    message="حدد السيارات المناسبة لكل منتج جديد ليجده العملاء."
                  />
                }
              />
            </>
          )
        }}
      </PageState>
    </DashboardShell>
  )
}

function CarReference() {
  const [makeId, setMakeId] = useState<string | null>(null)
  const makes = usePageData(makesQuery())
  const models = usePageData({ ...modelsQuery(Number(makeId)), enabled: makeId !== null })
  return (
    <AppPanel title="مرجع السيارات" icon={CarIcon} stack>
      <AsyncDropdown label="شركة السيارة" of={makes} value={makeId} onChange={setMakeId} className="max-w-md" />
      {makeId && (
        <PageState of={models} loading={<Spinner />}>
          {list => <AppCardStatusList items={list.map(({ name }) => ({ label: name }))} />}
        </PageState>
      )}
    </AppPanel>
  )
}

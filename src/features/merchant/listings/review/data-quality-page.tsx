import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import IssueIcon from '~icons/material-symbols/report-outline-rounded'
import SpeedIcon from '~icons/material-symbols/speed-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { detailsAddress } from '../listing-parts'
import { issuesOf, qualityOf } from './catalog-review'

export function MerchantDataQualityPage() {
  const page = usePageData(merchantListingsQuery())
  return (
    <DashboardShell
      sections
      title="جودة بيانات المنتجات"
      subtitle="اكتشاف المنتجات الناقصة قبل أن تؤثر على البيع والبحث"
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحليل المنتجات">
        {listings => {
          const { index, lacking } = qualityOf(listings)
          return (
            <>
              <EnterpriseResponsiveGrid>
                <DashboardMetricCard icon={SpeedIcon} label="مؤشر الجودة" value={`${index}%`} />
                <DashboardMetricCard
                  icon={IssueIcon}
                  tone="warning"
                  label="منتجات تحتاج مراجعة"
                  value={lacking.length}
                />
              </EnterpriseResponsiveGrid>
              <AppList
                label="منتجات تحتاج مراجعة"
                rows={lacking}
                keyOf={listing => listing.id}
                card={listing => (
                  <AppCard label={listing.title} href={detailsAddress(listing)} className="grid content-start gap-2">
                    <b>{isolate(listing.title)}</b>
                    <AppCardStatusList items={issuesOf(listing).map(label => ({ label, tone: 'warning' }))} />
                  </AppCard>
                )}
                empty={
                  listings.length ? (
                    <AppEmptyState icon={VerifiedIcon} title="بيانات المنتجات مكتملة" message="لا ينقص منتجاتك شيء." />
                  ) : (
                    <AppEmptyState title="لا توجد منتجات" message="أضف منتجاتك لترى هنا ما ينقصها." />
                  )
                }
              />
            </>
          )
        }}
      </PageState>
    </DashboardShell>
  )
}

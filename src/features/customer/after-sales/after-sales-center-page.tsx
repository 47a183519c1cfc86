import { counted } from '@/core/format/counted'
import { customerAfterSalesSummaryQuery } from '@/data/after-sales/after-sales-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import RewardIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { Bullets, TwoStacks } from './case-parts'
import { caseRoutes } from './case-routes'

const rights = [
  'يلتزم التاجر بالرد خلال المهلة المحددة.',
  'يحق للعميل التصعيد عند الرفض أو التأخير.',
  'لا ينفذ الاسترداد إلا بعد قرار موثق.',
  'جميع القرارات والأحداث محفوظة في سجل تدقيق غير قابل للتعديل.',
]

export function CustomerAfterSalesCenterPage() {
  const summary = usePageData(customerAfterSalesSummaryQuery())
  return (
    <AppScaffold title="مركز ما بعد البيع" onRefresh={summary.reload}>
      <PageState of={summary}>
        {({ returns, disputes, openTickets, points }) => (
          <div className="grid grid-cols-1 gap-4">
            <AppCommerceHero
              title="حقوقك ومعاملاتك في مكان واحد"
              subtitle="تابع الإرجاع والنزاعات والدعم والاسترداد والمكافآت مع مدد معالجة وسجل واضح لكل إجراء."
            />
            <TwoStacks
              first={
                <AppCard padding="px-4" className="divide-y divide-line">
                  <AppTile
                    icon={ReturnIcon}
                    title="الإرجاعات والاستردادات"
                    text={`${returns.active} قيد المعالجة • ${returns.overdue} متأخرة`}
                    href={caseRoutes.returns}
                  />
                  <AppTile
                    icon={GavelIcon}
                    title="النزاعات والشكاوى"
                    text={`${disputes.active} نشطة • ${disputes.overdue} متأخرة`}
                    href={caseRoutes.disputes}
                  />
                  <AppTile
                    icon={SupportIcon}
                    title="تذاكر الدعم"
                    text={counted(openTickets, 'تذكرة مفتوحة', 'تذاكر مفتوحة')}
                    href="/customer/support"
                  />
                  <AppTile
                    icon={RewardIcon}
                    title="النقاط والمكافآت"
                    text={counted(points, 'نقطة متاحة', 'نقاط متاحة')}
                    href="/customer/rewards"
                  />
                </AppCard>
              }
              second={
                <AppPanel title="حقوق الأطراف">
                  <Bullets lines={rights} />
                </AppPanel>
              }
            />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

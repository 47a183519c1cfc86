import { UserFacingError } from '@/core/http/api-exception'
import type { ControlFigures } from '@/data/admin/control-center/control-figures'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useOpens } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { DashboardMetricCard } from '@/ui/dashboard/metrics'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppErrorState } from '@/ui/feedback/states'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import TreeIcon from '~icons/material-symbols/account-tree-outline-rounded'
import AdminIcon from '~icons/material-symbols/admin-panel-settings-outline-rounded'
import ShortcutsIcon from '~icons/material-symbols/dashboard-customize-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-active-outline-rounded'
import { adminLinks, attention, metrics, type Way, workflow } from './control-items'
import { figureText } from './figure-texts'
import { useControlCenter } from './use-control-center'

export function AdminControlCenterPage() {
  const { figures, isSynchronizing, isAwaited, error, failed, reload } = useControlCenter()
  const opens = useOpens()
  const shownMetrics = metrics.filter(
    ({ figure }) => figure !== 'pendingVerifications' || opens('/admin/verifications'),
  )

  return (
    <AppScaffold title="مركز التحكم" onRefresh={reload}>
      {error ? (
        <AppErrorState message={UserFacingError.message(error)} onRetry={reload} retrying={isSynchronizing} />
      ) : (
        <div className="@container">
          {failed.length > 0 && (
            <StaleNotice
              message={`تعذر تحديث بعض البيانات: ${failed.join('، ')}`}
              onRetry={reload}
              retrying={isSynchronizing}
            />
          )}
          <AppCommerceHero
            icon={AdminIcon}
            title="مركز التحكم الإداري"
            subtitle="مركز واحد لمتابعة الاعتمادات، الاشتراكات، المتاجر، الورش، المستخدمين وسجل العمليات."
          >
            <AppHeroFigures
              figures={[
                [figureText(figures, 'totalRevenue'), 'إيراد المنصة', 'whitespace-nowrap'],
                [figureText(figures, 'activeSubscriptions'), 'اشتراكات نشطة'],
                [figureText(figures, 'needsAttention'), 'تحتاج مراجعة'],
              ]}
            />
          </AppCommerceHero>
          {/* The line keeps its height when it is silent, so that nothing moves under a finger. */}
          <p role="status" className="min-h-6 py-1 text-xs text-muted">
            {isAwaited && 'تظهر المؤشرات فور وصولها، ويتم استكمال المزامنة في الخلفية...'}
          </p>
          <div className="grid grid-cols-1 gap-3 @4xl:grid-cols-5">
            <div className="col-span-full grid grid-cols-1 gap-3 @xs:grid-cols-2 @3xl:grid-cols-4">
              {shownMetrics.map(({ figure, title, text, icon, tone }) => (
                <DashboardMetricCard
                  key={figure}
                  label={title}
                  value={<span className="@max-3xl:text-base">{figureText(figures, figure)}</span>}
                  note={text}
                  icon={icon}
                  tone={tone}
                />
              ))}
            </div>
            <AppPanel
              icon={TreeIcon}
              title="مسار التشغيل الإداري"
              subtitle="كل خطوة مرتبطة بالصفحة التي تديرها فعليًا."
              className="@4xl:col-span-3"
            >
              <Ways ways={workflow} figures={figures} />
            </AppPanel>
            <AppPanel
              icon={BellIcon}
              title="ما يحتاج متابعة الآن"
              subtitle="أرقام مرتبطة بالاعتماد والاشتراك وإدارة الجهات."
              className="@max-4xl:order-first @4xl:col-span-2"
            >
              <Ways ways={attention} figures={figures} />
            </AppPanel>
            <SubscriptionFinanceCard figures={figures} />
            <AppPanel
              icon={ShortcutsIcon}
              title="اختصارات الإدارة"
              subtitle="الصفحات التي تحتاجها الإدارة كل يوم."
              className="@4xl:col-span-3"
            >
              <Ways ways={adminLinks} figures={figures} className="grid grid-cols-1 gap-x-6 @xl:grid-cols-2" />
            </AppPanel>
          </div>
        </div>
      )}
    </AppScaffold>
  )
}

interface WaysProps {
  ways: Way[]
  figures: ControlFigures
  className?: string
}

/** Only the ways that would let this person in. */
function Ways({ ways, figures, className = 'divide-y divide-line' }: WaysProps) {
  const opens = useOpens()
  return (
    <div className={className}>
      {ways
        .filter(({ href }) => opens(href))
        .map(({ figure, icon, tone = 'primary', ...way }) => (
          <AppTile
            key={way.title}
            {...way}
            leading={<AppIconContainer icon={icon} tone={tone} size="size-10" />}
            trailing={figure && <AppCardStatus label={figureText(figures, figure)} tone={tone} />}
          />
        ))}
    </div>
  )
}

function SubscriptionFinanceCard({ figures }: { figures: ControlFigures }) {
  const opens = useOpens()
  return (
    <AppPanel
      icon={WalletIcon}
      title="ملخص الاشتراكات والإيرادات"
      subtitle="ما حصّلته المنصة من الاشتراكات."
      className="self-start @4xl:col-span-2"
    >
      <AppAmountRow label="إجمالي إيراد المنصة" amount={figureText(figures, 'totalRevenue')} />
      <AppAmountRow label="إيراد هذا الشهر" amount={figureText(figures, 'monthlyRevenue')} />
      <AppAmountRow label="إيراد هذا العام" amount={figureText(figures, 'yearlyRevenue')} />
      <div className="mt-2 flex flex-wrap gap-2">
        <AppButton small label="إدارة الاشتراكات" href="/admin/subscriptions" />
        {opens('/admin/management-reports') && (
          <AppButton small outlined label="التقارير الإدارية" href="/admin/management-reports" />
        )}
      </div>
    </AppPanel>
  )
}

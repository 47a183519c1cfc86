import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { checkedAddress } from '@/core/routes/address'
import { recordChoices } from '@/core/texts/labels'
import { appointmentStatusLabel } from '@/data/maintenance/appointments/appointment'
import type { WorkshopDashboard } from '@/data/workshop/operations/dashboard'
import { workshopBranchesQuery, workshopDashboardQuery } from '@/data/workshop/operations/operations-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { usePlan } from '@/shell/frame/use-plan'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppTile } from '@/ui/cards/app-tile'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import type { Icon } from '@/ui/icon'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import BuildIcon from '~icons/material-symbols/build-outline-rounded'
import ChartIcon from '~icons/material-symbols/donut-large-rounded'
import EngineeringIcon from '~icons/material-symbols/engineering-outline-rounded'
import EventAvailableIcon from '~icons/material-symbols/event-available-outline-rounded'
import EventBusyIcon from '~icons/material-symbols/event-busy-outline-rounded'
import HandymanIcon from '~icons/material-symbols/handyman-outline-rounded'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-actions-rounded'
import SpeedIcon from '~icons/material-symbols/speed-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import TodayIcon from '~icons/material-symbols/today-outline-rounded'
import { useOwnsWorkshop } from '../own-workshop'

const periods = [
  { value: 'day', label: 'اليوم' },
  { value: 'week', label: '7 أيام' },
  { value: 'month', label: '30 يومًا' },
]

type Metric = [
  needs: keyof WorkshopDashboard['capabilities'],
  label: string,
  figure: keyof WorkshopDashboard['summary'],
  icon: Icon,
]

const metrics: Metric[] = [
  ['services', 'الخدمات النشطة', 'activeServices', BuildIcon],
  ['technicians', 'الفنيون النشطون', 'activeTechnicians', EngineeringIcon],
  ['bookings', 'حجوزات اليوم', 'todayBookings', TodayIcon],
  ['bookings', 'الحجوزات القادمة', 'upcomingBookings', EventAvailableIcon],
  ['bookings', 'بانتظار التأكيد', 'pendingBookings', PendingIcon],
  ['technicians', 'فنيون في إجازة', 'techniciansOnLeave', EventBusyIcon],
  ['bookings', 'الطاقة اليومية', 'dailyCapacity', SpeedIcon],
  ['bookings', 'استخدام الطاقة', 'capacityUtilization', ChartIcon],
  ['serviceOrders', 'أوامر الصيانة المفتوحة', 'activeOrders', HandymanIcon],
]

const statusPills = new Map<string, AppCardStatusProps>([
  ['PENDING', { label: 'بانتظار التأكيد', tone: 'warning' }],
  ['CONFIRMED', { label: 'مؤكد', tone: 'success' }],
  ['IN_PROGRESS', { label: 'قيد التنفيذ', tone: 'info' }],
])

const bookingColumns: Columns<WorkshopDashboard['upcomingBookings'][number]> = [
  { title: 'الحجز', cell: booking => booking.title },
  { title: 'الموعد', cell: booking => booking.scheduledAt },
  { title: 'الفرع والفني', cell: booking => `${booking.branchName} • ${booking.technicianName}` },
  {
    title: 'الحالة',
    cell: ({ status }) => <AppCardStatus label={appointmentStatusLabel(status) || '—'} {...statusPills.get(status)} />,
    onCard: 'corner',
  },
]

export function WorkshopDashboardPage() {
  const [period, setPeriod] = useState('month')
  const [branchId, setBranchId] = useState('')
  const isOwner = useOwnsWorkshop()
  const plan = usePlan('workshop')
  const query = workshopDashboardQuery(branchId, period)
  const page = usePageData(query)
  // The workshop's name and branches stay while the figures of another branch load.
  const known = useQuery({ ...query, placeholderData: keepPreviousData }).data
  return (
    <DashboardShell
      title={known?.workshopName || 'لوحة الورشة'}
      subtitle="متابعة الخدمات والفنيين والطاقة التشغيلية والحجوزات القادمة"
      onRefresh={page.reload}
    >
      <div className="mb-4 grid max-w-lg grid-cols-2 gap-3">
        <AppDropdown
          label="الفترة"
          choices={periods}
          value={period}
          onChange={chosen => setPeriod(chosen ?? 'month')}
        />
        <AppDropdown
          label="الفرع"
          choices={recordChoices(known?.branches, 'كل الفروع')}
          heldLabel="الفرع المختار"
          value={branchId}
          onChange={chosen => setBranchId(chosen ?? '')}
        />
      </div>
      {isOwner && plan.data?.hasActiveUsableSubscription === false && (
        <AppNotice
          tone="warning"
          icon={InfoIcon}
          actionLabel="الاشتراك"
          actionHref="/provider-onboarding/subscription"
          className="mb-3"
        >
          لا يستطيع العملاء الحجز الآن: لا يوجد اشتراك فعال لورشتك.
        </AppNotice>
      )}
      {isOwner && known?.branches.length === 0 && (
        <AppNotice
          tone="warning"
          icon={StoreIcon}
          actionLabel="إضافة فرع"
          actionHref="/workshop/branches"
          className="mb-3"
        >
          لا يستطيع العملاء الحجز بعد: ورشتك بلا فرع.
        </AppNotice>
      )}
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {dashboard => <Summary {...dashboard} />}
      </PageState>
    </DashboardShell>
  )
}

/** Whoever comes back from a holiday may forget to open again, and nobody can book meanwhile. */
function ClosedBranches() {
  const opens = useOpens()
  const closed = usePageData(workshopBranchesQuery()).data?.filter(one => one.temporarilyClosed)
  if (!closed?.length) return null
  return (
    <AppCard tone="warning" padding="px-3 py-1">
      <AppTile
        icon={StoreIcon}
        title="فروع مغلقة مؤقتًا"
        text={`لا حجوزات جديدة في: ${closed.map(one => one.name).join('، ')}`}
        href={opens('/workshop/branches') ? '/workshop/branches' : undefined}
      />
    </AppCard>
  )
}

function Summary({ capabilities, summary, alerts, upcomingBookings }: WorkshopDashboard) {
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="grid grid-cols-1 gap-3 empty:hidden md:grid-cols-2">
        {alerts.map(({ title, message, route }) => (
          <AppCard key={title + message} tone="warning" padding="px-3 py-1">
            <AppTile icon={InfoIcon} title={title} text={message} href={checkedAddress(route) ?? undefined} />
          </AppCard>
        ))}
        <ClosedBranches />
      </div>
      <EnterpriseResponsiveGrid>
        {metrics.map(
          ([needs, label, figure, icon]) =>
            capabilities[needs] && (
              <DashboardMetricCard key={figure} label={label} value={summary[figure]} icon={icon} />
            ),
        )}
      </EnterpriseResponsiveGrid>
      {capabilities.bookings && (
        <>
          <SectionTitle title="الحجوزات القادمة" actionLabel="عرض الكل" actionHref="/workshop/bookings" />
          <AppList
            label="الحجوزات القادمة"
            rows={upcomingBookings}
            keyOf={booking => booking.position}
            columns={bookingColumns}
            empty={<AppCard>لا توجد حجوزات قادمة ضمن النطاق الحالي.</AppCard>}
          />
        </>
      )}
    </div>
  )
}

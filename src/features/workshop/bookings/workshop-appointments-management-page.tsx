import { normalizeDigits } from '@/core/phone/yemen-phone'
import { addressOf } from '@/core/routes/address'
import { recordChoices } from '@/core/texts/labels'
import { addDays, adenDay } from '@/core/time/aden-time'
import { type Appointment, dateTimeLabel, serviceLocationLabel } from '@/data/maintenance/appointments/appointment'
import { workshopAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { listedText } from '@/data/maintenance/most-listed'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { AppointmentStatus } from '@/features/shared/maintenance/appointment-cards'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import { CutNotice } from '../cut-notice'

const statuses = [
  { value: '', label: 'كل الحالات' },
  { value: 'PENDING', label: 'بانتظار القبول' },
  { value: 'CONFIRMED', label: 'مؤكد' },
  { value: 'RESCHEDULE_PROPOSED', label: 'موعد بديل' },
  { value: 'CHECKED_IN', label: 'وصل العميل' },
  { value: 'IN_PROGRESS', label: 'قيد التنفيذ' },
  { value: 'COMPLETED', label: 'مكتمل' },
  { value: 'NO_SHOW', label: 'عدم حضور' },
  { value: 'CANCELLED', label: 'ملغي' },
]

const columns: Columns<Appointment> = [
  {
    title: 'الحجز',
    cell: one => `${one.service.name || 'خدمة'} — ${one.customer.name || 'عميل'}`,
    note: one => one.code,
  },
  { title: 'الموعد', cell: one => dateTimeLabel(one.startsAt), sortBy: one => one.startsAt },
  { title: 'الفرع', cell: one => one.branch.name, note: serviceLocationLabel },
  { title: 'الفني', cell: one => one.technician.name || 'أي فني' },
  { title: 'الحالة', cell: one => <AppointmentStatus status={one.status} />, onCard: 'corner' },
]

const allDays = { from: '', to: '' }
const usualFilters = () => ({
  q: '',
  status: '',
  branchId: '',
  from: addDays(adenDay(), -90),
  to: addDays(adenDay(), 180),
})

function BookingFilterFields({ filters }: { filters: Filters<ReturnType<typeof usualFilters>> }) {
  const branches = usePageData(workshopBranchesQuery())
  const { from, to } = filters.values
  const year = new Date().getFullYear()
  const bounds = { min: `${year - 5}-01-01`, max: `${year + 3}-01-01`, hint: 'بدون حد' }
  const setFrom = (day: string) => filters.set({ from: day, to: to && to < day ? addDays(day, 1) : to })
  const setTo = (day: string) => filters.set({ to: day, from: day && from > day ? day : from })
  return (
    <>
      <PageState of={branches}>
        {rows => (
          <AppDropdown label="الفرع" choices={recordChoices(rows, 'كل الفروع')} {...filters.field('branchId')} />
        )}
      </PageState>
      <div className="grid grid-cols-2 gap-3">
        <AppDateField label="من" {...bounds} value={from} onChange={setFrom} />
        <AppDateField label="إلى" {...bounds} value={to} onChange={setTo} />
      </div>
      <AppButton tone="ghost" icon={HistoryIcon} label="كل السجل" onPress={() => filters.set(allDays)} />
    </>
  )
}

export function WorkshopAppointmentsManagementPage() {
  const filters = useFilters('workshop-bookings', usualFilters())
  const q = useSettled(normalizeDigits(filters.values.q), 500)
  const bookings = usePageData(workshopAppointmentsQuery({ ...filters.values, q }), {
    every: 20_000,
    on: anyEvent,
  })
  return (
    <DashboardShell
      title="المواعيد والحجوزات"
      subtitle="القبول وإعادة الجدولة والرفض والوصول وعدم الحضور والإلغاء"
      onRefresh={bookings.reload}
    >
      <FilterBar
        filters={filters}
        hint="بحث بالعميل أو رقم الحجز"
        fields={BookingFilterFields}
        found={listedText(bookings.data)}
        action={<AppButton small outlined icon={ClockIcon} label="مواعيد التوفر" href="/workshop/booking-slots" />}
      >
        <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={bookings} errorTitle="تعذر التحميل">
        {rows => (
          <AppList
            label="الحجوزات"
            steady
            rows={rows}
            keyOf={one => one.id}
            columns={columns}
            href={one => addressOf('/workshop/bookings/:id', { id: one.id })}
            empty={
              <NothingFound
                title="لا توجد حجوزات مطابقة للفلاتر."
                // Nothing else tells that older ones are not looked through.
                {...((filters.values.from || filters.values.to) && {
                  actionLabel: 'كل السجل',
                  onAction: () => filters.set(allDays),
                })}
              />
            }
          />
        )}
      </PageState>
      <CutNotice rows={bookings.data} />
    </DashboardShell>
  )
}

import { addressOf } from '@/core/routes/address'
import { type Appointment, dateTimeLabel } from '@/data/maintenance/appointments/appointment'
import { myAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { AppointmentStatus } from '@/features/shared/maintenance/appointment-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import NoEventIcon from '~icons/material-symbols/event-busy-outline-rounded'

const statuses = [
  { value: '', label: 'كل الحالات' },
  { value: 'PENDING', label: 'بانتظار القبول' },
  { value: 'CONFIRMED', label: 'مؤكدة' },
  { value: 'RESCHEDULE_PROPOSED', label: 'موعد بديل' },
  { value: 'COMPLETED', label: 'مكتملة' },
  { value: 'CANCELLED', label: 'ملغاة' },
  { value: 'NO_SHOW', label: 'لم يتم الحضور' },
]

const columns: Columns<Appointment> = [
  { title: 'الخدمة', cell: one => one.service.name || 'خدمة', note: one => one.workshop.name || 'ورشة' },
  { title: 'الموعد', cell: one => dateTimeLabel(one.startsAt), sortBy: one => one.startsAt },
  { title: 'رقم الحجز', cell: one => one.code },
  { title: 'الحالة', cell: one => <AppointmentStatus status={one.status} />, onCard: 'corner' },
]

export function CustomerWorkshopAppointmentsPage() {
  const filters = useFilters('my-appointments', { status: '' })
  const appointments = usePageData(myAppointmentsQuery(filters.values.status), { on: anyEvent })
  return (
    <AppScaffold title="حجوزات الورش" onRefresh={appointments.reload}>
      <div className="mb-3">
        <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
      </div>
      <PageState of={appointments} errorTitle="تعذر التحميل">
        {rows => (
          <AppList
            label="حجوزات الورش"
            rows={rows}
            keyOf={one => one.id}
            columns={columns}
            href={one => addressOf('/customer/workshop-appointments/:id', { id: one.id })}
            empty={
              <AppEmptyState
                icon={NoEventIcon}
                title="لا توجد حجوزات"
                actionLabel="حجز موعد جديد"
                actionHref="/customer/workshop-booking"
              />
            }
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

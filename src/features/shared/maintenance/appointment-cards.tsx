import type { ReactNode } from 'react'
import {
  type Appointment,
  appointmentStatusLabel,
  dateTimeLabel,
  serviceLocationLabel,
} from '@/data/maintenance/appointments/appointment'
import { FileCard } from '@/shell/files/file-card'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import EventIcon from '~icons/material-symbols/event-available-outline-rounded'

function toneOf(status: string): AppCardStatusTone {
  if (['CONFIRMED', 'CHECKED_IN', 'COMPLETED'].includes(status)) return 'success'
  if (['REJECTED', 'CANCELLED', 'NO_SHOW'].includes(status)) return 'error'
  return status === 'RESCHEDULE_PROPOSED' ? 'warning' : 'info'
}

export const AppointmentStatus = ({ status }: { status: string }) => (
  <AppCardStatus label={appointmentStatusLabel(status)} tone={toneOf(status)} />
)

/** Only a device in another zone needs to be told whose clock it reads. */
export const zoneNote = () => (new Date().getTimezoneOffset() === -180 ? '' : 'بتوقيت اليمن')

export const AppointmentTime = ({ startsAt }: { startsAt: string }) => (
  <p>
    <bdi className="text-lg font-bold">{dateTimeLabel(startsAt)}</bdi>{' '}
    <span className="text-sm text-muted">{zoneNote()}</span>
  </p>
)

/** What was booked and for when; `children` are the next steps. */
export function AppointmentHeader({ appointment, children }: { appointment: Appointment; children?: ReactNode }) {
  return (
    <AppPanel
      stack
      icon={EventIcon}
      title={appointment.service.name || 'خدمة ورشة'}
      subtitle={appointment.workshop.name}
      trailing={<AppointmentStatus status={appointment.status} />}
    >
      <AppointmentTime startsAt={appointment.startsAt} />
      {children}
    </AppPanel>
  )
}

export function DetailsCard({ appointment, customerView }: { appointment: Appointment; customerView?: boolean }) {
  const { branch, customer, attachments } = appointment
  return (
    <AppPanel stack title="بيانات الحجز">
      <AppFacts
        facts={[
          ifAny('رقم الحجز', appointment.code),
          ifAny('الفرع', branch.name),
          appointment.isAtCustomer
            ? ['عنوان العميل', customerView ? 'اتفق عليه مع الورشة' : 'اتفق عليه مع العميل']
            : ifAny('العنوان', branch.address),
          ['الفني', appointment.technician.name || 'أي فني متاح'],
          ['مكان التنفيذ', serviceLocationLabel(appointment)],
          !customerView && ifAny('العميل', customer.name),
          !customerView && ifAny('الهاتف', customer.phone),
          ifAny('السيارة', appointment.vehicle.label),
          ['وصف المشكلة', appointment.problemDescription || 'لا يوجد'],
          ['ملاحظة العميل', appointment.customerNote || 'لا توجد'],
          ifAny('سبب الرفض', appointment.rejectionReason),
          ifAny('سبب الإلغاء', appointment.cancellationReason),
        ]}
      />
      {attachments.length > 0 && <h3 className="font-bold">{isolate(`المرفقات: ${attachments.length}`)}</h3>}
      {attachments.map(file => (
        <FileCard key={file.id || file.fileName} file={file} />
      ))}
    </AppPanel>
  )
}

export function TimelineCard({ events }: { events: Appointment['timeline'] }) {
  const steps = events.map(({ status, createdAt, actor, note }) => ({
    title: appointmentStatusLabel(status),
    note: <Joined parts={[actor, note]} />,
    time: dateTimeLabel(createdAt),
    failed: toneOf(status) === 'error',
  }))
  return (
    <AppPanel stack title="السجل الزمني">
      {steps.length ? <AppTimeline steps={steps} /> : <p className="text-muted">لا توجد أحداث بعد.</p>}
    </AppPanel>
  )
}

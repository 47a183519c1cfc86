import { type Appointment, dateTimeLabel, hasBegun, stateOf } from '@/data/maintenance/appointments/appointment'
import { workshopAppointmentQuery } from '@/data/maintenance/appointments/appointments-queries'
import { AppointmentHeader, DetailsCard, TimelineCard } from '@/features/shared/maintenance/appointment-cards'
import { CardColumns } from '@/features/shared/maintenance/order-cards'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { useManagesBranch } from '../use-manages-branch'
import { useOthersSteps } from '../use-others-steps'
import { BookingActions } from './booking-actions'

/** A customer cannot accept a time that is over, so nobody should go on waiting for that. */
function answerAwaited(proposal: NonNullable<Appointment['proposal']>) {
  const time = dateTimeLabel(proposal.startsAt)
  return hasBegun(proposal)
    ? `فات الموعد البديل ${time} ولم يرد العميل. اتصل به أو ألغِ الحجز.`
    : `بانتظار رد العميل على ${time}`
}

export function WorkshopAppointmentDetailPage({ id }: { id: string }) {
  const page = usePageData(workshopAppointmentQuery(id), { on: anyEvent })
  useOthersSteps(page.data, stateOf)
  const mayManage = useManagesBranch(page.data?.branch.id)
  return (
    <DashboardShell title="إدارة الحجز" subtitle={page.data?.code || 'تفاصيل الموعد وإجراءاته'} onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر التحميل">
        {booking => (
          <div className="grid grid-cols-1 gap-3">
            <AppointmentHeader appointment={booking}>
              {booking.proposal && <AppNotice tone="warning">{answerAwaited(booking.proposal)}</AppNotice>}
              {mayManage && <BookingActions booking={booking} />}
            </AppointmentHeader>
            <CardColumns>
              <DetailsCard appointment={booking} />
              <TimelineCard events={booking.timeline} />
            </CardColumns>
          </div>
        )}
      </PageState>
    </DashboardShell>
  )
}

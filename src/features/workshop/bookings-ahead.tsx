import { adenDay } from '@/core/time/aden-time'
import { canCancel, dateTimeLabel, hasBegun } from '@/data/maintenance/appointments/appointment'
import { workshopAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppNotice } from '@/ui/feedback/app-notice'

interface BookingsAheadProps {
  branchId?: string
  technicianId?: string
  /** Days, both included. */
  from?: string
  to?: string
}

/** In a question that takes a branch or a technician away: who has booked there comes all the same. */
export function BookingsAhead({ branchId, technicianId, from = adenDay(), to }: BookingsAheadProps) {
  const mayRead = useOpens()('/workshop/bookings')
  const { data = [] } = usePageData({ ...workshopAppointmentsQuery({ branchId, from, to }), enabled: mayRead })
  const [next, ...others] = data
    .filter(one => canCancel(one) && !hasBegun(one) && (!technicianId || one.technician.id === technicianId))
    .map(one => dateTimeLabel(one.startsAt))
    .sort()
  return (
    next && (
      <AppNotice live tone="warning">
        {`حجوزات قادمة تبقى قائمة: ${others.length + 1}، أقربها ${next}. انقلها أو ألغها من «الحجوزات» حتى لا يأتي أصحابها.`}
      </AppNotice>
    )
  )
}

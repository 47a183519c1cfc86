import { adenDay } from '@/core/time/aden-time'
import { type Appointment, canCancel, dateTimeLabel, hasBegun } from '@/data/maintenance/appointments/appointment'
import { workshopAppointmentsQuery } from '@/data/maintenance/appointments/appointments-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'

interface BookingsAheadProps {
  branchId?: string
  /** Days, both included. */
  from?: string
  to?: string
  /** Those that are hit; all unless given. */
  where?: (booking: Appointment) => boolean
}

/** In whatever takes away a branch, a technician or an hour: who has booked there comes all the same. */
export function BookingsAhead({ branchId, from = adenDay(), to, where = () => true }: BookingsAheadProps) {
  const mayRead = useOpens()('/workshop/bookings')
  const bookings = usePageData({ ...workshopAppointmentsQuery({ branchId, from, to }), enabled: mayRead })
  return (
    <DependentsNotice of={bookings} what="الحجوزات القادمة">
      {all => {
        const [next, ...others] = all
          .filter(one => canCancel(one) && !hasBegun(one) && where(one))
          .map(one => dateTimeLabel(one.startsAt))
          .sort()
        return (
          next &&
          `حجوزات قادمة تبقى قائمة: ${others.length + 1}، أقربها ${next}. انقلها أو ألغها من «الحجوزات» حتى لا يأتي أصحابها.`
        )
      }}
    </DependentsNotice>
  )
}

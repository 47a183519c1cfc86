import { adenDay } from '@/core/time/aden-time'
import { type Appointment, canCancel, dateTimeLabel, hasBegun } from '@/data/maintenance/appointments/appointment'
import { bookingsAheadQuery } from '@/data/maintenance/appointments/appointments-queries'
import { Dependents } from './dependents'

interface BookingsAheadProps {
  branchId?: string
  /** Days, both included. */
  from?: string
  to?: string
  /** Those that are hit; all unless given. */
  where?: (booking: Appointment) => boolean
  /** What becomes of them, before their number. */
  title?: string
  /** What can be done for their customers. */
  advice?: string
}

/** In whatever takes away a branch, a technician or an hour: who has booked there comes all the same. */
export function BookingsAhead({
  branchId,
  from = adenDay(),
  to,
  where = () => true,
  title = 'حجوزات قادمة تبقى قائمة',
  advice = 'انقلها أو ألغها من «الحجوزات» حتى لا يأتي أصحابها.',
}: BookingsAheadProps) {
  return (
    <Dependents query={bookingsAheadQuery({ branchId, from, to })} page="/workshop/bookings" what="الحجوزات القادمة">
      {all => {
        const [next, ...others] = all
          .filter(one => canCancel(one) && !hasBegun(one) && where(one))
          .map(one => dateTimeLabel(one.startsAt))
          .sort()
        return next && `${title}: ${others.length + 1}، أقربها ${next}. ${advice}`
      }}
    </Dependents>
  )
}

import { addDays, adenDay } from '@/core/time/aden-time'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { CarsInside } from '@/features/shared/dependents/cars-inside'

const inWork = ['APPROVED', 'IN_PROGRESS']

interface WorkOfProps {
  technicianId: string
  /** Of a leave: its days, both included. */
  from?: string
  to?: string
}

/** Before technicians go: who has booked with them, and whose car they are working on. */
export const WorkOf = ({ technicianId, from, to }: WorkOfProps) => (
  <>
    <BookingsAhead
      from={from}
      to={to}
      where={one => one.technician.id === technicianId}
      title="حجوزات قادمة باسمه تبقى قائمة"
      advice="جهّز لها فنيًا آخر، أو انقلها من «الحجوزات»."
    />
    {/* Of a leave that begins in weeks, today's cars know nothing. */}
    {(!from || from <= addDays(adenDay(), 7)) && (
      <CarsInside
        states={inWork}
        where={one => one.technicianIds.includes(technicianId)}
        title="سيارات يعمل عليها"
        advice="أسندها إلى غيره من «أوامر الصيانة» إن لم تنتهِ قبل ذهابه."
      />
    )}
  </>
)

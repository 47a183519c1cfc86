import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { CarsInside } from '../cars-inside'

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
    <CarsInside
      where={one => ['APPROVED', 'IN_PROGRESS'].includes(one.status) && one.technicianIds.includes(technicianId)}
      title="سيارات يعمل عليها"
      advice="أسندها إلى غيره من «أوامر الصيانة» إن لم تنتهِ قبل ذهابه."
    />
  </>
)

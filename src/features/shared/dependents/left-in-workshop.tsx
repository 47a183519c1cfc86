import { BookingsAhead } from './bookings-ahead'
import { CarsInside } from './cars-inside'

/** Before a workshop's branch closes. */
export const LeftInWorkshop = ({ branchId }: { branchId: string }) => (
  <>
    <BookingsAhead branchId={branchId} />
    <CarsInside branchId={branchId} title="سيارات في الفرع لم تُسلّم" advice="سلّمها أو أخبر أصحابها قبل الإغلاق." />
  </>
)

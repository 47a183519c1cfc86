import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { workshopOrdersWithQuery } from '@/data/maintenance/orders/maintenance-queries'
import { Dependents } from './dependents'

const notHandedOver = [
  ...['DRAFT', 'INSPECTION', 'DIAGNOSIS', 'AWAITING_APPROVAL'],
  ...['APPROVED', 'IN_PROGRESS', 'QUALITY_CHECK', 'READY_FOR_DELIVERY'],
]

interface CarsInsideProps {
  branchId?: string
  states?: readonly string[]
  /** Those that are hit; all in these states unless given. */
  where?: (order: MaintenanceOrder) => boolean
  /** Stands before their codes. */
  title: string
  advice: string
}

/** In whatever closes a branch or takes away a technician: whose car is still there. */
export const CarsInside = ({
  branchId,
  states = notHandedOver,
  where = () => true,
  title,
  advice,
}: CarsInsideProps) => (
  <Dependents
    query={workshopOrdersWithQuery(states, branchId)}
    page="/workshop/maintenance-orders"
    what="أوامر الصيانة المفتوحة"
  >
    {all => {
      const codes = all.filter(one => states.includes(one.status) && where(one)).map(one => one.code)
      const more = codes.length > 4 ? `، و${codes.length - 3} غيرها` : ''
      return codes.length ? `${title}: ${codes.slice(0, more ? 3 : 4).join('، ')}${more}. ${advice}` : undefined
    }}
  </Dependents>
)

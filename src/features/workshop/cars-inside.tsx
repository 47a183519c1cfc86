import { isOver, type MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { workshopMaintenanceOrdersQuery } from '@/data/maintenance/orders/maintenance-queries'
import { Dependents } from '@/features/shared/dependents/dependents'

interface CarsInsideProps {
  branchId?: string
  /** Those that are hit; all that are not handed over unless given. */
  where?: (order: MaintenanceOrder) => boolean
  /** Stands before their codes. */
  title: string
  advice: string
}

/** In whatever closes a branch or takes away a technician: whose car is still there. */
export const CarsInside = ({ branchId, where = () => true, title, advice }: CarsInsideProps) => (
  <Dependents
    query={workshopMaintenanceOrdersQuery({ branchId })}
    page="/workshop/maintenance-orders"
    what="أوامر الصيانة المفتوحة"
  >
    {all => {
      const codes = all.filter(one => !isOver(one) && where(one)).map(one => one.code)
      const more = codes.length > 4 ? `، و${codes.length - 3} غيرها` : ''
      return codes.length ? `${title}: ${codes.slice(0, more ? 3 : 4).join('، ')}${more}. ${advice}` : undefined
    }}
  </Dependents>
)

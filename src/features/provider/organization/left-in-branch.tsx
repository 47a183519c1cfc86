import { useAuth } from '@/data/auth/auth-controller'
import { openOrdersIn } from '@/data/merchant/orders/open-orders'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { CarsInside } from '@/features/shared/dependents/cars-inside'
import { OpenOrders } from '@/features/shared/dependents/open-orders'

/** Before a branch closes: a store's orders there, or a workshop's bookings and cars. */
export function LeftInBranch({ branch }: { branch: MerchantBranchModel }) {
  const isStore = useAuth(state => state.hasMerchantOrganization)
  const isWorkshop = useAuth(state => state.hasWorkshopOrganization)
  return (
    <>
      {isStore && (
        <OpenOrders
          among={openOrdersIn(branch)}
          title="طلبات فيه لم تكتمل"
          advice="أكملها، وأبلغ من سيأتي إلى الفرع لاستلام طلبه."
        />
      )}
      {isWorkshop && (
        <>
          <BookingsAhead branchId={branch.id} />
          <CarsInside
            branchId={branch.id}
            title="سيارات في الفرع لم تُسلّم"
            advice="سلّمها أو أخبر أصحابها قبل الإغلاق."
          />
        </>
      )}
    </>
  )
}

import { openOrdersIn } from '@/data/merchant/orders/open-orders'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { OpenOrders } from '@/features/shared/dependents/open-orders'
import { useOpens } from '@/shell/rights/use-rights'

/** Before a branch closes: a store's orders there, or a workshop's bookings. */
export function LeftInBranch({ branch }: { branch: MerchantBranchModel }) {
  const opens = useOpens()
  return (
    <>
      {opens('/merchant/orders') && (
        <OpenOrders
          among={openOrdersIn(branch)}
          title="طلبات فيه لم تكتمل"
          advice="أكملها، وأبلغ من سيأتي إلى الفرع لاستلام طلبه."
        />
      )}
      {opens('/workshop/bookings') && <BookingsAhead branchId={branch.id} />}
    </>
  )
}

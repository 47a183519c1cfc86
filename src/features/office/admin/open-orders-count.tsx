import { sumOf } from '@/core/format/amounts'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { openOrdersOf, type Traders } from '@/data/admin/orders/open-orders'
import { useAuth } from '@/data/auth/auth-controller'
import { financeMoney } from '@/data/finance/finance-labels'
import { financeListQuery } from '@/data/finance/finance-queries'
import { mayReviewProofs } from '@/data/finance/finance-rights'
import { usePageData } from '@/shell/page/use-page-data'

export function OpenOrdersCount(traders: Traders) {
  const orders = usePageData(adminOrdersQuery())
  if (!orders.data)
    return <p className="text-muted">{orders.error ? 'تعذر تحميل الطلبات المفتوحة.' : 'جارٍ عد الطلبات المفتوحة...'}</p>
  const { sold, bought } = openOrdersOf(orders.data, traders)
  return (
    <>
      {sold > 0 && <p className="font-bold text-danger">طلبات عملاء لم تكتمل: {sold}</p>}
      {bought > 0 && <p className="font-bold text-danger">طلبات اشتراها ولم تصله: {bought}</p>}
      <OwedMoney {...traders} />
    </>
  )
}

/** What the platform still owes these stores. Nothing for somebody who may not read it. */
function OwedMoney({ stores }: Traders) {
  const mayRead = useAuth(mayReviewProofs)
  const balances = usePageData({ ...financeListQuery('balances'), enabled: mayRead && stores.length > 0 }).data ?? []
  const own = balances.filter(one => stores.some(({ ids }) => ids.includes(one.organizationId)))
  const owed = sumOf(own, one => one.availableBalance + one.pendingBalance)
  return owed > 0 && <p className="font-bold text-danger">مستحقات لم تُدفع للمتجر: {financeMoney(owed)}</p>
}

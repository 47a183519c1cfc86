import { sumOf } from '@/core/format/amounts'
import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { openOrdersOf, type Traders } from '@/data/admin/orders/open-orders'
import { useAuth } from '@/data/auth/auth-controller'
import { financeMoney } from '@/data/finance/finance-labels'
import { financeListQuery } from '@/data/finance/finance-queries'
import { mayReviewProofs } from '@/data/finance/finance-rights'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'

export function OngoingTradeFacts(traders: Traders) {
  const orders = usePageData(adminOrdersQuery())
  return (
    <>
      <DependentsNotice of={orders} what="الطلبات المفتوحة">
        {all => {
          const { sold, paid, bought } = openOrdersOf(all, traders)
          const money = paid > 0 ? ` دفعوا فيها ${financeMoney(paid)}.` : ''
          return [
            sold > 0 && `طلبات عملاء لم تكتمل: ${sold}.${money} أكملها أو ألغها أولًا من «المنتجات والطلبات».`,
            bought > 0 && `طلبات اشتراها ولم تصله: ${bought}.`,
          ]
            .filter(Boolean)
            .join(' ')
        }}
      </DependentsNotice>
      {traders.stores.some(store => store.type === 'WORKSHOP') && (
        <AppNotice tone="warning" className="col-span-full">
          لا يُبلَّغ من حجز موعدًا في الورشة، فيأتي إليها. اتفق معها أولًا على من يخبره.
        </AppNotice>
      )}
      {traders.stores.length > 0 && <OwedMoney {...traders} />}
    </>
  )
}

/** What the platform still owes these stores. Nothing for somebody who may not read it. */
function OwedMoney({ stores }: Traders) {
  const mayRead = useAuth(mayReviewProofs)
  const balances = usePageData({ ...financeListQuery('balances'), enabled: mayRead })
  return (
    <DependentsNotice of={balances} what="مستحقات المتجر">
      {all => {
        const own = all.filter(one => stores.some(({ ids }) => ids.includes(one.organizationId)))
        const owed = sumOf(own, one => one.availableBalance + one.pendingBalance)
        return owed > 0 && `مستحقات لم تُدفع للمتجر: ${financeMoney(owed)}`
      }}
    </DependentsNotice>
  )
}

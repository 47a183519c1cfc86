import { adminOrdersQuery } from '@/data/admin/orders/admin-orders-queries'
import { openOrdersOf, type Traders } from '@/data/admin/orders/open-orders'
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
    </>
  )
}

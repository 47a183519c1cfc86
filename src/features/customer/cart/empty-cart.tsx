import { queryOptions } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { addressOf } from '@/core/routes/address'
import { orderPlacement } from '@/data/cart/checkout/order-placement'
import { paymentRepository } from '@/data/cart/checkout/payment-repository'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import OrderIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'

/** The order that emptied the cart before its customer learnt of it. */
const lostOrderQuery = () =>
  queryOptions({
    queryKey: ['orders', 'lost'],
    staleTime: 0,
    async queryFn() {
      const lost = await orderPlacement.findLostOrder()
      if (!lost) return null
      const summary = await paymentRepository.getPaymentSummary(lost.id).catch(() => null)
      return { ...lost, number: summary?.orderNumber ?? '' }
    },
  })

export function EmptyCart({ loading }: { loading: ReactNode }) {
  const lost = usePageData(lostOrderQuery())
  return (
    <PageState of={lost} errorTitle="تعذر التحقق من طلبك السابق" loading={loading}>
      {order =>
        order ? (
          <AppEmptyState
            icon={OrderIcon}
            title={order.hasOthers ? 'أصبحت سلتك طلبًا لكل متجر' : `أصبحت سلتك الطلب ${order.number}`.trim()}
            message={
              order.hasOthers
                ? 'وصلت طلباتك رغم انقطاع الاتصال، فلا حاجة لإعادتها. تجدها كلها في «طلباتي».'
                : 'وصل طلبك رغم انقطاع الاتصال، فلا حاجة لإعادته.'
            }
            actionLabel={order.hasOthers ? `فتح الطلب ${order.number}`.trim() : 'فتح الطلب'}
            actionHref={
              order.id ? addressOf('/marketplace/payment-result/:id', { id: order.id }) : '/marketplace/my-orders'
            }
          />
        ) : (
          <AppEmptyState
            icon={CartIcon}
            title="السلة فارغة"
            message="أضف القطع المتوافقة مع سيارتك من نتائج البحث ثم تابع الطلب."
            actionLabel="تصفح القطع"
            actionHref="/marketplace/search"
          />
        )
      }
    </PageState>
  )
}

import { useStore } from 'zustand'
import { counted } from '@/core/format/counted'
import { type CartModel, invalidItems, providerGroups } from '@/data/cart/cart-models'
import { cartQuery } from '@/data/cart/cart-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { LoadingLine } from '@/ui/feedback/loading-line'
import { AppCardSkeletonList, AppSkeletonBox } from '@/ui/feedback/skeletons'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { cartFlow, withEdits } from './cart-flow'
import { CartHeader } from './cart-header'
import { CartSummaryCard, CheckoutBar } from './cart-summary'
import { CheckoutFlowSteps } from './checkout-steps'
import { EmptyCart } from './empty-cart'
import { ProviderCartGroupCard } from './provider-cart-group-card'

export function CartPage() {
  const loaded = usePageData(cartQuery())
  const edits = useStore(cartFlow.store, ({ edits }) => edits)
  const cart = loaded.data && withEdits(loaded.data, edits)
  const isFilled = Boolean(cart?.items.length)
  return (
    <AppScaffold title="السلة" onRefresh={loaded.reload} footer={cart && isFilled && <CheckoutBar cart={cart} />}>
      {cart && (loaded.reloading || edits.length > 0) && <LoadingLine />}
      <PageState of={{ ...loaded, data: cart }} errorTitle="تعذر تحميل السلة" loading={<CartLoadingSkeleton />}>
        {cart => (isFilled ? <FilledCart cart={cart} /> : <EmptyCart loading={<CartLoadingSkeleton />} />)}
      </PageState>
    </AppScaffold>
  )
}

function FilledCart({ cart }: { cart: CartModel }) {
  const invalid = invalidItems(cart).length
  return (
    <div className="grid grid-cols-1 gap-4">
      <CartHeader cart={cart} />
      {invalid > 0 && (
        <AppNotice tone="danger" icon={WarningIcon}>
          {`توجد ${counted(invalid, 'قطعة', 'قطع')} تحتاج تعديل قبل إتمام الطلب: كمية غير متاحة أو عرض غير نشط.`}
        </AppNotice>
      )}
      <div className="grid max-w-xl gap-1">
        <div className="flex flex-wrap justify-between gap-x-3 text-xs text-muted">
          <h2 className="font-bold">خطوات الطلب</h2>
          {counted(cart.items.length, 'منتج', 'منتجات')}
        </div>
        <CheckoutFlowSteps current={1} />
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[3fr_2fr]">
        <div className="grid grid-cols-1 gap-4">
          {providerGroups(cart).map(group => (
            <ProviderCartGroupCard key={group.first.organizationId || group.first.id} group={group} />
          ))}
        </div>
        <CartSummaryCard cart={cart} />
      </div>
    </div>
  )
}

const CartLoadingSkeleton = () => (
  <div className="grid gap-4">
    <AppSkeletonBox className="h-28 rounded-card" />
    <AppCardSkeletonList count={3} />
  </div>
)

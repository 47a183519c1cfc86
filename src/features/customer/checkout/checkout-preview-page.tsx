import { useEffect, useState } from 'react'
import { useSearch } from 'wouter/use-browser-location'
import { UserFacingError } from '@/core/http/api-exception'
import { go } from '@/core/routes/go'
import { customerAddressesQuery } from '@/data/profile/profile-queries'
import { queryClient } from '@/data/query/query-client'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { LoadingLine } from '@/ui/feedback/loading-line'
import { AppCardSkeletonList, AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppLoadingState } from '@/ui/feedback/states'
import { CheckoutFlowSteps } from '../cart/checkout-steps'
import { CheckoutHeader, CheckoutInfoCard, MissingAddressNotice } from './cards/checkout-header'
import { CheckoutChangesCard, PolicyCard } from './cards/consent-cards'
import { CouponAndNoteCard } from './cards/coupon-and-note-card'
import { LocationCard } from './cards/location-card'
import { CheckoutOrderReviewCard } from './cards/order-review-card'
import { PaymentMethodsCard, SelectedPaymentDetailsCard } from './cards/payment-methods-card'
import { CheckoutPaymentProofCard } from './cards/payment-proof-card'
import { ProviderCheckoutOptionsCard } from './cards/provider-options-card'
import { TotalsCard } from './cards/totals-card'
import { checkout } from './checkout'
import { CheckoutBar } from './checkout-bar'
import { addressesUnread, isRefusal } from './flow/checkout-errors'
import { checkoutRoute, closeAddressMap } from './flow/checkout-routes'
import { type CheckoutData, isPriced } from './flow/checkout-state'
import { useCheckout, useDelivers } from './use-checkout'

export function CheckoutPreviewPage() {
  const query = new URLSearchParams(useSearch())
  const [coupon, addressId] = [query.get('coupon'), query.get('address')]
  useState(() => checkout.open(coupon ?? '', addressId ?? ''))
  const isHandedOver = coupon !== null || addressId !== null
  useEffect(() => {
    // The flow holds them now. Left in the address, a reload would bring back a coupon that was refused or removed.
    if (isHandedOver) go(checkoutRoute, { replace: true })
    else closeAddressMap()
  }, [isHandedOver])

  const stage = useCheckout(state => state.stage)
  const mayBeOrdered = useCheckout(state => state.mayBeOrdered)
  // The parts may go, or the store close, while somebody is about to transfer money.
  const isTransferring = useCheckout(state => state.timing === 'PREPAID' && checkout.isCurrent(state))
  const { data, error, reloading, loading } = usePageData(
    { ...checkout.query(), refetchOnWindowFocus: isTransferring && 'always' },
    { every: mayBeOrdered ? 10_000 : isTransferring ? 120_000 : undefined },
  )
  const failure = error ? UserFacingError.message(error) : ''
  const reload = async () => {
    await queryClient.invalidateQueries({ queryKey: customerAddressesQuery().queryKey, refetchType: 'none' })
    await checkout.reload()
  }

  if (stage === 'ordered') {
    return (
      <AppScaffold title="إتمام الطلب">
        <AppLoadingState />
      </AppScaffold>
    )
  }
  return (
    <AppScaffold
      title="إتمام الطلب"
      onRefresh={reload}
      footer={data && <CheckoutBar data={data} pricing={reloading} failure={failure} />}
    >
      {data && reloading && <LoadingLine />}
      <PageState
        // Once there is a price, the failure of a newer one is told beside it.
        of={{ data, error: data ? null : error, reloading, loading, reload }}
        errorTitle="تعذر تجهيز الدفع"
        loading={<CheckoutSkeleton />}
      >
        {data => (
          // What was confirmed stays as it is while it becomes an order.
          <div inert={stage === 'placing'}>
            <CheckoutCards data={data} pricing={reloading} refusal={isRefusal(error) ? failure : ''} />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

interface CheckoutCardsProps {
  data: CheckoutData
  pricing: boolean
  /** Why the server gives no newer price. A line that is lost says nothing of the last one. */
  refusal: string
}

function CheckoutCards({ data, pricing, refusal }: CheckoutCardsProps) {
  const { preview } = data
  // A choice is on its way to its price; a reload of the same is no news.
  const isChanging = useCheckout(state => !isPriced(data, state)) && pricing
  const isAddressMissing = useDelivers() && !data.hasAddress && !isChanging
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
      <div className="grid grid-cols-1 gap-4">
        <CheckoutHeader />
        <CheckoutFlowSteps current={isAddressMissing ? 2 : 3} />
        {data.addressesFailed && (
          <AppNotice tone="warning" actionLabel="إعادة المحاولة" onAction={checkout.reload} busy={pricing}>
            {addressesUnread}
          </AppNotice>
        )}
        {isAddressMissing && !data.addressesFailed && <MissingAddressNotice />}
        <CheckoutInfoCard preview={preview} />
        <ProviderCheckoutOptionsCard merchants={preview.merchants} notice={data.deliveryNotice} />
        <PaymentMethodsCard data={data} refusal={refusal} />
        <SelectedPaymentDetailsCard data={data} refusal={refusal} />
        <CheckoutPaymentProofCard data={data} busy={pricing} refusal={refusal} />
        <LocationCard data={data} />
        <CouponAndNoteCard preview={data.preview} notice={data.couponNotice} />
      </div>
      <div className="grid grid-cols-1 gap-4">
        <CheckoutOrderReviewCard data={data} />
        <CheckoutChangesCard data={data} />
        <TotalsCard preview={preview} busy={pricing} />
        <PolicyCard data={data} />
      </div>
    </div>
  )
}

const CheckoutSkeleton = () => (
  <div className="grid gap-4">
    <AppSkeletonBox className="h-32 rounded-card" />
    <AppCardSkeletonList count={3} />
  </div>
)

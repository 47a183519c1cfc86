import { useQuery } from '@tanstack/react-query'
import { Fragment } from 'react'
import { counted } from '@/core/format/counted'
import { formatNumber } from '@/core/format/number'
import { cartQuery } from '@/data/cart/cart-queries'
import type { CheckoutBranchOption, CheckoutMerchantPreview } from '@/data/cart/checkout/checkout-models'
import { AppCardStatusList, type AppCardStatusProps, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import TagIcon from '~icons/material-symbols/sell-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { undeliveredNote } from '../../cart/undelivered'
import { checkout } from '../checkout'
import { branchDeliversNothing } from '../flow/checkout-errors'
import { isDelivered, isHeldByParts, serviceOf } from '../flow/fulfillment'
import { useCheckout } from '../use-checkout'
import { ChoiceTile } from './checkout-card'

interface ProviderCheckoutOptionsCardProps {
  merchants: readonly CheckoutMerchantPreview[]
  /** Why delivery, which the person asked for, is unavailable. */
  notice: string
}

export function ProviderCheckoutOptionsCard({ merchants, notice }: ProviderCheckoutOptionsCardProps) {
  const undelivered = useUndelivered(merchants)
  // The server says of the branch what holds for a part.
  const isExplained = undelivered.size > 0 && notice === branchDeliversNothing
  return (
    <AppPanel stack title={merchants.length > 1 ? 'الفروع وطريقة الاستلام لكل تاجر' : 'الفرع وطريقة الاستلام'}>
      {notice && !isExplained && <DeliveryNotice text={notice} />}
      {merchants.map((merchant, index) => (
        <Fragment key={merchant.organizationId}>
          {index > 0 && <hr className="border-line" />}
          <ProviderCheckoutSection merchant={merchant} undelivered={undelivered.get(merchant.organizationId)} />
        </Fragment>
      ))}
    </AppPanel>
  )
}

const DeliveryNotice = ({ text }: { text: string }) => (
  <AppNotice live tone="warning" icon={TruckIcon}>
    {text}
  </AppNotice>
)

/** By store, why it delivers nothing of this order although its branch does: the cart tells what holds for each part. */
function useUndelivered(merchants: readonly CheckoutMerchantPreview[]) {
  const fulfillments = useCheckout(state => state.fulfillments)
  const held = merchants.filter(one => isHeldByParts(one, fulfillments[one.organizationId]?.branchId))
  const { data: cart } = useQuery({ ...cartQuery(), enabled: held.length > 0 })
  const notes = held.map(({ organizationId }) => {
    const items = cart?.items.filter(one => one.organizationId === organizationId) ?? []
    return [organizationId, undeliveredNote(items)] as const
  })
  return new Map(notes.filter(([, note]) => note))
}

interface ProviderCheckoutSectionProps {
  merchant: CheckoutMerchantPreview
  undelivered?: string
}

function ProviderCheckoutSection({ merchant, undelivered }: ProviderCheckoutSectionProps) {
  const { organizationName, eligibleBranches, items, total } = merchant
  const chosen = useCheckout(({ fulfillments }) => fulfillments[merchant.organizationId])
  const { branch, pickup, delivery } = serviceOf(merchant, chosen?.branchId)
  return (
    <section aria-label={organizationName} className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-3">
        <AppIconContainer icon={StoreIcon} tone="primary" />
        <div className="min-w-0">
          <h3 className="truncate font-bold">{organizationName}</h3>
          <p className="text-sm text-muted">
            {`${counted(items.length, 'صنف', 'أصناف')} • ${formatNumber(total)} ${items.length ? 'ر.ي' : ''}`}
          </p>
        </div>
      </div>
      {branch ? (
        <>
          <AppDropdown
            label="فرع التجهيز"
            icon={PlaceIcon}
            value={branch.id}
            choices={eligibleBranches.map(one => ({ value: one.id, label: branchLabel(one) }))}
            onChange={id => id !== null && void checkout.chooseBranch(merchant, id)}
          />
          <div role="radiogroup" aria-label="طريقة الاستلام" className="grid gap-3 sm:grid-cols-2">
            <ChoiceTile
              icon={StoreIcon}
              title="استلام من الفرع"
              text={pickup ? 'بعد إشعار الجاهزية' : notHere}
              selected={chosen?.mode === 'pickup'}
              onChoose={pickup ? () => void checkout.chooseMode(merchant, 'pickup') : undefined}
            />
            <ChoiceTile
              icon={TruckIcon}
              title="توصيل للعنوان"
              text={delivery ? deliveryText(branch) : isHeldByParts(merchant, branch.id) ? notThese : notHere}
              selected={chosen?.mode === 'delivery'}
              onChoose={delivery ? () => void checkout.chooseMode(merchant, 'delivery') : undefined}
            />
          </div>
          {undelivered && <DeliveryNotice text={undelivered} />}
          <AppCardStatusList items={factsOf(merchant)} />
        </>
      ) : (
        <AppNotice tone="danger">لا يوجد فرع يستطيع تجهيز جميع عناصر هذا التاجر حاليًا.</AppNotice>
      )}
    </section>
  )
}

const notHere = 'غير متاح لهذا الفرع'
const notThese = 'غير متاح لهذا الطلب'
const branchLabel = ({ name, cityName }: CheckoutBranchOption) => (cityName.trim() ? `${name} - ${cityName}` : name)

const deliveryText = ({ distanceLabel, deliveryEstimateLabel }: CheckoutBranchOption) =>
  distanceLabel
    ? `${distanceLabel} • ${deliveryEstimateLabel || 'يتم حساب الرسوم آليًا'}`
    : 'يتم حساب الرسوم حسب المسافة'

function factsOf(merchant: CheckoutMerchantPreview) {
  const { discount, deliveryFee, distanceMeters, minDeliveryFee, maxDeliveryFee } = merchant
  const distance = distanceMeters === null ? 'المسافة' : formatNumber(distanceMeters)
  const rate = formatNumber(merchant.deliveryFeeRatePerMeter)
  const facts: (AppCardStatusProps | false)[] = [
    { icon: PaymentIcon, label: `المجموع ${formatNumber(merchant.subtotal)} ر.ي` },
    discount > 0 && { icon: TagIcon, label: `خصم ${formatNumber(discount)} ر.ي` },
    deliveryFee > 0 && { icon: TruckIcon, label: `رسوم التوصيل ${formatNumber(deliveryFee)} ر.ي`, tone: 'primary' },
    merchant.distanceLabel.trim() !== '' && {
      icon: RouteIcon,
      label: `المسافة من الفرع: ${merchant.distanceLabel}`,
    },
    isDelivered(merchant) &&
      merchant.deliveryEstimateLabel.trim() !== '' && {
        icon: ClockIcon,
        label: `الوصول المتوقع: ${merchant.deliveryEstimateLabel}`,
      },
    deliveryFee > 0 && { icon: RouteIcon, label: `${distance} م × ${rate} ر.ي/متر` },
    (minDeliveryFee ?? 0) > 0 && { label: `حد أدنى ${formatNumber(minDeliveryFee ?? 0)} ر.ي` },
    (maxDeliveryFee ?? 0) > 0 && { label: `حد أعلى ${formatNumber(maxDeliveryFee ?? 0)} ر.ي` },
  ]
  return facts.filter(fact => fact !== false)
}

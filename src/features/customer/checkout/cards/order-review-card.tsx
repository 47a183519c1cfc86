import { counted } from '@/core/format/counted'
import { formatMoney, formatNumber } from '@/core/format/number'
import type { CheckoutItemPreview, CheckoutMerchantPreview } from '@/data/cart/checkout/checkout-models'
import { AppCard } from '@/ui/cards/app-card'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/build-outline-rounded'
import ListIcon from '~icons/material-symbols/fact-check-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import TagIcon from '~icons/material-symbols/sell-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import type { CheckoutData } from '../flow/checkout-state'
import { paymentLabel } from '../flow/payment-choice'
import { useCheckout, useHandoverWords } from '../use-checkout'
import { placeLabel } from './location-card'

/** The last look at the order: how it comes, how it is paid, and what it holds. */
export function CheckoutOrderReviewCard({ data }: { data: CheckoutData }) {
  const { currency, coupon, merchants, paymentOptions } = data.preview
  const words = useHandoverWords()
  const timing = useCheckout(state => state.timing)
  const paymentCode = useCheckout(state => state.paymentCode)
  const note = useCheckout(state => state.note.trim())
  return (
    <AppCard label="مراجعة الطلب قبل التأكيد" className="grid grid-cols-1 gap-4">
      <h2 className="flex items-center gap-2 text-lg font-bold">
        <ListIcon aria-hidden className="size-6 shrink-0 text-primary-ink" />
        مراجعة الطلب قبل التأكيد
      </h2>
      <div className="grid gap-2 rounded-field bg-sunken/60 p-3">
        <SummaryRow icon={TruckIcon} label="الاستلام" value={words.received} />
        <SummaryRow
          icon={PaymentIcon}
          label="الدفع"
          value={paymentLabel(paymentOptions, { timing, paymentCode }, words.cashLabel)}
        />
        <SummaryRow icon={PlaceIcon} label="الموقع" value={placeLabel(data) || 'غير محدد'} />
      </div>
      {merchants.map(merchant => (
        <MerchantGroup key={merchant.organizationId} merchant={merchant} currency={currency} />
      ))}
      {!merchants.length && (
        <p className="rounded-field bg-sunken/60 p-4 text-center">لا توجد قطع في المعاينة الحالية.</p>
      )}
      {coupon && (
        <p className="flex items-center gap-2 rounded-field bg-success-soft px-3 py-2 font-bold text-success">
          <TagIcon aria-hidden className="size-5 shrink-0" />
          <span className="min-w-0 flex-1">
            تم تطبيق كوبون <bdi>{coupon.code}</bdi>
          </span>
          <bdi>{`-${formatMoney(coupon.discountAmount, currency)}`}</bdi>
        </p>
      )}
      {note && (
        <p className="rounded-field bg-sunken/60 px-3 py-2 text-sm whitespace-pre-line">{`ملاحظة الطلب: ${note}`}</p>
      )}
    </AppCard>
  )
}

function SummaryRow({ icon: Icon, label, value }: { icon: Icon; label: string; value: string }) {
  return (
    <p className="flex items-center gap-2">
      <Icon aria-hidden className="size-5 shrink-0 text-primary-ink" />
      <span className="text-muted">{`${label}: `}</span>
      <span className="min-w-0 font-bold">{value}</span>
    </p>
  )
}

interface MerchantGroupProps {
  merchant: CheckoutMerchantPreview
  currency: string
}

function MerchantGroup({ merchant, currency }: MerchantGroupProps) {
  const { organizationName, items, subtotal, deliveryFee, discount, total } = merchant
  const sum = (amount: number) => formatMoney(amount, currency)
  return (
    <section aria-label={organizationName} className="overflow-hidden rounded-field border border-line">
      <h3 className="flex items-center gap-2 bg-sunken/60 px-3 py-2.5 font-bold">
        <StoreIcon aria-hidden className="size-5 shrink-0 text-primary-ink" />
        <span className="min-w-0 flex-1 truncate">{organizationName}</span>
        <span className="shrink-0 text-sm font-normal text-muted">
          {counted(
            items.reduce((sum, { quantity }) => sum + quantity, 0),
            'قطعة',
            'قطع',
          )}
        </span>
      </h3>
      <ul className="divide-y divide-line border-b border-line px-3">
        {items.map((item, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a quote have no name of their own
          <ItemRow key={index} item={item} currency={currency} />
        ))}
      </ul>
      <div className="px-3 pt-1.5 pb-3">
        <AppAmountRow label="إجمالي المتجر" amount={sum(subtotal)} />
        {deliveryFee > 0 && (
          <>
            <AppAmountRow label="رسوم التوصيل" amount={sum(deliveryFee)} />
            <p className="flex items-start gap-2 text-sm text-muted">
              <RouteIcon aria-hidden className="mt-0.5 size-4 shrink-0" />
              {deliveryFormula(merchant)}
            </p>
          </>
        )}
        {discount > 0 && <AppAmountRow label="الخصم" amount={sum(discount)} saved />}
        <AppAmountRow total label="المجموع" amount={sum(total)} />
      </div>
    </section>
  )
}

function ItemRow({ item, currency }: { item: CheckoutItemPreview; currency: string }) {
  return (
    <li className="flex flex-wrap items-start gap-x-3 py-3">
      <PartIcon aria-hidden className="mt-0.5 size-5 shrink-0 text-muted" />
      <div className="min-w-0 flex-[1_1_7rem]">
        <div className="leading-snug font-bold">{isolate(item.title)}</div>
        <bdi dir="ltr" className="text-sm text-muted">
          {`${item.quantity} x ${formatMoney(item.unitPrice, currency)}`}
        </bdi>
      </div>
      <bdi className="ms-auto font-bold">{formatMoney(item.total, currency)}</bdi>
    </li>
  )
}

function deliveryFormula(merchant: CheckoutMerchantPreview) {
  const { distanceMeters, distanceLabel, deliveryFeeRatePerMeter, deliveryFee, deliveryEstimateLabel } = merchant
  const distance = distanceMeters === null ? distanceLabel : `${formatNumber(distanceMeters)} متر`
  const fee = `${formatNumber(deliveryFeeRatePerMeter)} ر.ي/متر = ${formatNumber(deliveryFee)} ر.ي`
  const arrival = deliveryEstimateLabel.trim() ? ` • الوصول ${deliveryEstimateLabel}` : ''
  return `المسافة من الفرع إلى عنوانك: ${distance} • ${fee}${arrival}`
}

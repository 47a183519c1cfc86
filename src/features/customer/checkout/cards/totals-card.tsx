import { formatMoney, formatNumber } from '@/core/format/number'
import type { CheckoutMerchantPreview, CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { AppCard } from '@/ui/cards/app-card'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { SectionTitle } from '@/ui/layout/section-title'
import ListIcon from '~icons/material-symbols/fact-check-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'

/** `busy` while another price is on its way. */
export function TotalsCard({ preview, busy }: { preview: CheckoutPreviewModel; busy: boolean }) {
  const { subtotal, discount, deliveryFee, total, currency } = preview
  return (
    <>
      <AppCard tone="elevated" label="إجمالي الطلب" busy={busy}>
        <SectionTitle icon={ReceiptIcon} title="إجمالي الطلب" subtitle="المبلغ النهائي قبل تأكيد إنشاء الطلب" />
        <div className="mt-2">
          <AppAmountRow label="المجموع الفرعي" amount={formatMoney(subtotal, currency)} />
          <AppAmountRow label="الخصم" amount={formatMoney(discount, currency)} saved />
          <AppAmountRow label="رسوم التوصيل" amount={formatMoney(deliveryFee, currency)} />
          {deliveryFee > 0 && <DeliveryFeeExplanation merchants={preview.merchants} />}
          <AppAmountRow total label="الإجمالي" amount={formatMoney(total, currency)} />
        </div>
      </AppCard>
      <AppCommerceTrustStrip
        items={[
          { icon: ListIcon, title: 'مراجعة نهائية', caption: 'تحقق من بيانات الطلب قبل التأكيد' },
          { icon: LockIcon, title: 'بياناتك محفوظة', caption: 'تظهر التفاصيل الضرورية فقط للمزود' },
        ]}
      />
    </>
  )
}

function DeliveryFeeExplanation({ merchants }: Pick<CheckoutPreviewModel, 'merchants'>) {
  const paid = merchants.filter(one => one.deliveryFee > 0)
  if (!paid.length) return null
  return (
    <div className="rounded-field bg-primary-soft/50 p-3 text-sm">
      <div className="mb-1 flex items-center gap-2 font-bold">
        <RouteIcon aria-hidden className="size-5 shrink-0 text-primary-ink" />
        تفاصيل حساب التوصيل
      </div>
      {paid.map(merchant => (
        <p key={merchant.organizationId}>{explain(merchant)}</p>
      ))}
    </div>
  )
}

function explain({ organizationName, distanceMeters, distanceLabel, ...merchant }: CheckoutMerchantPreview) {
  const rate = formatNumber(merchant.deliveryFeeRatePerMeter)
  const metres = distanceMeters === null ? null : formatNumber(distanceMeters)
  const distance = metres === null ? distanceLabel : `${metres} متر`
  const sum = metres === null ? 'حسب المسافة وسعر المتر' : `${metres} × ${rate}`
  const fee = formatNumber(merchant.deliveryFee)
  return `${organizationName}: المسافة ${distance}، سعر المتر ${rate} ر.ي، الحساب ${sum} = ${fee} ر.ي`
}

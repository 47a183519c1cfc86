import type { CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import AddLocationIcon from '~icons/material-symbols/add-location-alt-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import BagIcon from '~icons/material-symbols/shopping-bag-outline'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { openAddressMap } from '../flow/checkout-routes'
import { isDelivered } from '../flow/fulfillment'
import { PolicyRow } from './checkout-card'

export const CheckoutHeader = () => (
  <AppCommerceHero
    eyebrow="إتمام الطلب في صفحة واحدة"
    title="راجع وأكد طلبك"
    subtitle="العنوان وطريقة الدفع يحددان تلقائيًا متى أمكن، ويمكنك تعديلهما قبل التأكيد."
    icon={BagIcon}
  />
)

export function MissingAddressNotice() {
  return (
    <AppCard tone="warning" label="حدد عنوان الشحن على الخريطة" className="flex flex-wrap items-center gap-3">
      <AppIconContainer icon={AddLocationIcon} tone="warning" />
      <div className="min-w-0 flex-1 basis-56">
        <h2 className="font-bold">حدد عنوان الشحن على الخريطة</h2>
        <p className="text-sm text-muted">افتح الخريطة واختر موقعك، ثم تعود إلى الدفع تلقائيًا.</p>
      </div>
      <AppButton
        icon={AddLocationIcon}
        label="تحديد عنوان الشحن"
        onPress={openAddressMap}
        className="w-full sm:w-auto"
      />
    </AppCard>
  )
}

/** What is good to know before confirming, if there is anything. */
export function CheckoutInfoCard({ preview }: { preview: CheckoutPreviewModel }) {
  const { deliveryEstimateLabel, merchants, paymentInstructions, warnings } = preview
  const arrival = merchants.some(isDelivered) && deliveryEstimateLabel.trim()
  const payment = paymentInstructions.trim()
  if (!arrival && !payment && !warnings.length) return null
  return (
    <AppPanel stack title="تنبيهات قبل التأكيد">
      <div className="grid gap-2">
        {arrival && <PolicyRow icon={ClockIcon} text={`موعد التسليم المتوقع: ${arrival}`} />}
        {payment && <PolicyRow icon={PaymentIcon} text={payment} />}
        {warnings.map(text => (
          <PolicyRow key={text} icon={WarningIcon} text={text} />
        ))}
      </div>
    </AppPanel>
  )
}

import type { CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { cx } from '@/ui/cx'
import AddLocationIcon from '~icons/material-symbols/add-location-alt-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import BagIcon from '~icons/material-symbols/shopping-bag-outline'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import { openAddressMap } from '../flow/checkout-routes'
import { CheckoutCard, PolicyRow } from './checkout-card'

export const CheckoutHeader = () => (
  <AppCommerceHero
    className="p-4!"
    eyebrow="إتمام الطلب في صفحة واحدة"
    title="راجع وأكد طلبك"
    subtitle="العنوان وطريقة الدفع يحددان تلقائيًا متى أمكن، ويمكنك تعديلهما قبل التأكيد."
    icon={BagIcon}
  />
)

const steps = ['السلة', 'عنوان الشحن', 'الدفع']

export function CheckoutFlowSteps({ current }: { current: number }) {
  return (
    <ol className="flex">
      {steps.map((label, index) => {
        const step = index + 1
        const isDone = step < current
        return (
          <li
            key={label}
            aria-current={step === current ? 'step' : undefined}
            className={cx(
              'relative flex flex-1 flex-col items-center gap-1 text-sm font-bold',
              step > current ? 'text-muted' : 'text-primary-ink',
            )}
          >
            {index > 0 && (
              <span
                aria-hidden
                className={cx(
                  'absolute end-[calc(50%+1.25rem)] start-[calc(-50%+1.25rem)] top-3 h-0.5 rounded-full',
                  step <= current ? 'bg-primary' : 'bg-line',
                )}
              />
            )}
            <span
              aria-hidden
              className={cx(
                'grid size-6.5 place-items-center rounded-full border-2 transition',
                isDone
                  ? 'border-primary bg-primary text-on-primary'
                  : step === current
                    ? 'border-primary'
                    : 'border-line',
              )}
            >
              {isDone && <CheckIcon className="size-4" />}
            </span>
            {label}
          </li>
        )
      })}
    </ol>
  )
}

export function MissingAddressNotice() {
  return (
    <AppCard tone="warning" label="حدد عنوان الشحن على الخريطة" className="flex flex-wrap items-center gap-3">
      <AppIconContainer icon={AddLocationIcon} tone="warning" />
      <div className="min-w-0 flex-1 basis-56">
        <h2 className="font-bold">حدد عنوان الشحن على الخريطة</h2>
        <p className="text-sm text-muted">افتح خريطة عنوان الشحن مثل كورفان، اختر موقعك، ثم ارجع للدفع تلقائيًا.</p>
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
  const { deliveryEstimateLabel, paymentInstructions, warnings } = preview
  const arrival = deliveryEstimateLabel.trim()
  const payment = paymentInstructions.trim()
  if (!arrival && !payment && !warnings.length) return null
  return (
    <CheckoutCard title="تنبيهات قبل التأكيد">
      <div className="grid gap-2">
        {arrival && <PolicyRow icon={ClockIcon} text={`موعد التسليم المتوقع: ${arrival}`} />}
        {payment && <PolicyRow icon={PaymentIcon} text={payment} />}
        {warnings.map(text => (
          <PolicyRow key={text} icon={WarningIcon} text={text} />
        ))}
      </div>
    </CheckoutCard>
  )
}

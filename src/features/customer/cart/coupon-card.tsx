import { formatMoney, formatNumber } from '@/core/format/number'
import { type CustomerCouponModel, discountLabel } from '@/data/cart/coupon-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import type { AppCardMetaProps } from '@/ui/cards/app-card-details'
import { AppCouponCard } from '@/ui/commerce/app-coupon-card'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import DateIcon from '~icons/material-symbols/event-outline-rounded'
import DiscountIcon from '~icons/material-symbols/percent-rounded'
import SavingsIcon from '~icons/material-symbols/savings-outline-rounded'
import ClockIcon from '~icons/material-symbols/schedule-outline-rounded'
import BagIcon from '~icons/material-symbols/shopping-bag-outline'
import CheckoutIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'

interface CouponCardProps {
  coupon: CustomerCouponModel
  currency: string
  busy: boolean
  onUse: () => void
}

export function CouponCard({ coupon, currency, busy, onUse }: CouponCardProps) {
  const { code, isApplicable, estimatedDiscount, minimumOrderAmount, validityMessage } = coupon
  const colour = isApplicable ? 'text-success' : 'text-warning'
  const meta: (AppCardMetaProps | false)[] = [
    { icon: DiscountIcon, text: discountLabel(coupon), colour },
    estimatedDiscount > 0 && {
      icon: SavingsIcon,
      text: `توفير متوقع ${formatNumber(estimatedDiscount)} ر.ي`,
      colour: 'text-success',
    },
    minimumOrderAmount > 0 && {
      icon: BagIcon,
      text: `حد أدنى ${formatMoney(minimumOrderAmount, currency)}`,
      colour: isApplicable ? undefined : colour,
    },
    coupon.description !== '' &&
      validityMessage !== '' && {
        icon: DateIcon,
        // It may end with the sum that is still missing.
        text: <span className="whitespace-normal">{isolate(validityMessage)}</span>,
      },
  ]
  return (
    <AppCouponCard
      code={code}
      title={coupon.title}
      text={coupon.description || validityMessage}
      status={{
        label: coupon.statusLabel,
        icon: isApplicable ? CheckIcon : ClockIcon,
        tone: isApplicable ? 'success' : 'warning',
      }}
      meta={meta.filter(one => one !== false)}
      actions={
        <>
          <AppCopyButton named outlined label="نسخ الكود" text={code} done={`تم نسخ الكوبون ${code}`} />
          <AppButton
            tone="soft"
            icon={CheckoutIcon}
            label="استخدم الآن"
            busy={busy}
            onPress={isApplicable && code.trim() ? onUse : undefined}
          />
        </>
      }
    />
  )
}

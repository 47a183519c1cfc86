import type { CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import CouponIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import TagIcon from '~icons/material-symbols/sell-outline'
import { checkout } from '../checkout'
import { useCheckout, useDelivers } from '../use-checkout'

/** `notice` says why the coupon that was typed is not in the price. */
export function CouponAndNoteCard({ preview, notice }: { preview: CheckoutPreviewModel; notice: string }) {
  // A coupon for free delivery would be used up for nothing on an order that is fetched.
  const isWasted = !useDelivers() && preview.coupon?.discountAmount === 0 && !preview.discount
  const coupon = useCheckout(state => state.coupon)
  const note = useCheckout(state => state.note)
  return (
    <AppPanel stack title="تفاصيل إضافية">
      <form
        noValidate
        className="grid grid-cols-1 gap-4"
        onSubmit={event => {
          event.preventDefault()
          void checkout.refresh()
        }}
      >
        <AppTextField
          label="كود الخصم"
          keyboard="reference"
          hint="اختياري"
          icon={TagIcon}
          value={coupon}
          onChange={coupon => checkout.write({ coupon })}
          trailing={<AppIconButton icon={CouponIcon} label="اختيار من كوبوناتي" href="/marketplace/coupons" />}
        />
        {notice.trim() && (
          <AppNotice live tone="warning">
            {notice}
          </AppNotice>
        )}
        {isWasted && (
          <AppNotice live tone="warning">
            هذا الكوبون لا يخصم شيئًا عند الاستلام من الفرع. اختر التوصيل، أو احذف الكود لتستخدمه في طلب آخر.
          </AppNotice>
        )}
        <AppTextField
          label="ملاحظة للتاجر أو التوصيل"
          hint="مثلاً: اتصل قبل الوصول"
          lines={2}
          value={note}
          onChange={note => checkout.write({ note })}
        />
        <AppButton type="submit" outlined label="تحديث السعر والرسوم" />
      </form>
    </AppPanel>
  )
}

import { formatMoney } from '@/core/format/number'
import type { CouponValidationResult } from '@/data/cart/coupon-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppFacts } from '@/ui/layout/app-facts'
import ErrorIcon from '~icons/material-symbols/error-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'

function CouponResultSheet({ result, answer }: { result: CouponValidationResult } & Asked<true>) {
  const { valid, message, subtotal, discount, total, currency } = result
  return (
    <AppDialog
      kind="sheet"
      title="تحقق من كوبون"
      onDismiss={() => answer()}
      actions={<AppButton label="استخدام الكوبون في الطلب" onPress={valid ? () => answer(true) : undefined} />}
    >
      <div className="mb-3 flex flex-col items-center gap-2 text-center text-lg font-bold">
        {valid ? (
          <VerifiedIcon aria-hidden className="size-14 text-success" />
        ) : (
          <ErrorIcon aria-hidden className="size-14 text-danger" />
        )}
        {message}
      </div>
      {subtotal > 0 && (
        <AppFacts
          facts={[
            ['المجموع قبل الخصم', formatMoney(subtotal, currency)],
            ['قيمة الخصم', `- ${formatMoney(discount, currency)}`],
            [
              'الإجمالي بعد الخصم',
              <span key="total" className="text-lg">
                {formatMoney(total, currency)}
              </span>,
            ],
          ]}
        />
      )}
    </AppDialog>
  )
}

/** Shows what a coupon is worth for this cart. True when the customer wants to order with it. */
export const offerCoupon = async (result: CouponValidationResult) => (await ask(CouponResultSheet, { result })) === true

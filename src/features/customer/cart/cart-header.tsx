import { formatMoney } from '@/core/format/number'
import { type CartModel, providerGroups, providerTypeLabel, totalQuantity } from '@/data/cart/cart-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { cx } from '@/ui/cx'
import { confirm } from '@/ui/dialogs/confirm'
import CheckIcon from '~icons/material-symbols/check-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import CheckoutIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { cartFlow } from './cart-flow'

export function CartHeader({ cart }: { cart: CartModel }) {
  const counts = [`${cart.items.length} منتجات`, `${totalQuantity(cart)} قطعة`, `${providerGroups(cart).length} مزود`]
  const clear = async () => {
    const question = { title: 'تفريغ السلة', message: 'هل تريد حذف جميع القطع من السلة؟', confirmLabel: 'تفريغ' }
    if (await confirm({ ...question, danger: true })) cartFlow.clear()
  }
  return (
    <AppCommerceHero
      eyebrow="الخطوة 1 من 3 • مراجعة السلة"
      title="سلتك جاهزة للمراجعة"
      subtitle={counts.join(' • ')}
      icon={CheckoutIcon}
    >
      <div className="flex flex-wrap gap-3">
        <AppCopyButton named small tone="soft" label="نسخ الملخص" text={cartText(cart)} done="تم نسخ ملخص السلة" />
        <AppButton small tone="ghost" label="تفريغ السلة" onPress={clear} />
      </div>
    </AppCommerceHero>
  )
}

/** The cart as a message to somebody: what is bought of whom, and what it comes to. */
export function cartText(cart: CartModel) {
  const groups = providerGroups(cart).map(({ first, items }) => [
    '',
    `${first.organizationName} - ${providerTypeLabel(first)}`,
    ...items.map(
      ({ title, quantity, unitPrice, currency }) =>
        `- ${title} × ${quantity} = ${formatMoney(unitPrice * quantity, currency)}`,
    ),
  ])
  return ['سلة برنتوفا', ...groups.flat(), '', `الإجمالي: ${formatMoney(cart.subtotal, cart.currency)}`, ''].join('\n')
}

const steps = [
  { label: 'السلة', icon: CartIcon },
  { label: 'عنوان الشحن', icon: PlaceIcon },
  { label: 'الدفع', icon: PaymentIcon },
]

export function CheckoutFlowSteps({ step, itemCount }: { step: number; itemCount: number }) {
  return (
    <AppCard label="خطوات الطلب" padding="px-4 py-3">
      <div className="mb-3 flex items-center gap-2">
        <RouteIcon aria-hidden className="size-5 text-primary-ink" />
        <h2 className="flex-1 font-bold">خطوات الطلب</h2>
        <span className="text-sm text-muted">{`${itemCount} منتجات`}</span>
      </div>
      <ol className="grid grid-cols-3 gap-2">
        {steps.map(({ label, icon }, index) => {
          const Icon = index + 1 < step ? CheckIcon : icon
          return (
            <li
              key={label}
              aria-current={index + 1 === step ? 'step' : undefined}
              className={cx(
                'flex flex-col items-center gap-0.5 rounded-field px-1 py-2 text-center text-sm sm:flex-row sm:justify-center sm:gap-2',
                index + 1 > step ? 'bg-sunken text-muted' : 'bg-primary-soft font-bold text-primary-ink',
              )}
            >
              <Icon aria-hidden className="size-5 shrink-0" />
              <span className="truncate">{`${index + 1}. ${label}`}</span>
            </li>
          )
        })}
      </ol>
    </AppCard>
  )
}

import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { type CartModel, providerGroups, providerTypeLabel, totalQuantity } from '@/data/cart/cart-models'
import { hasToldTransfer } from '@/data/cart/checkout/checkout-draft'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import CheckoutIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'
import { cartFlow } from './cart-flow'

export function CartHeader({ cart }: { cart: CartModel }) {
  const counts = [
    counted(cart.items.length, 'منتج', 'منتجات'),
    counted(totalQuantity(cart), 'قطعة', 'قطع'),
    counted(providerGroups(cart).length, 'مزود', 'مزودين'),
  ]
  const clear = async () => {
    const question = { title: 'تفريغ السلة', message: 'هل تريد حذف جميع القطع من السلة؟', confirmLabel: 'تفريغ' }
    const dependents = hasToldTransfer() && (
      <AppNotice tone="warning">
        سجّلت تحويلًا لهذه السلة في صفحة إتمام الطلب، ولم يصل سنده إلى المتجر بعد. إن كنت قد حوّلت المبلغ فأكمل الطلب.
      </AppNotice>
    )
    if (await confirm({ ...question, dependents, danger: true })) cartFlow.clear()
  }
  return (
    <AppCommerceHero
      eyebrow="الخطوة 1 من 3 • مراجعة السلة"
      title="سلتك جاهزة للمراجعة"
      subtitle={counts.join(' • ')}
      icon={CheckoutIcon}
      actions={
        <>
          <AppCopyButton named small tone="soft" label="نسخ الملخص" text={cartText(cart)} done="تم نسخ ملخص السلة" />
          <AppButton small tone="danger" outlined label="تفريغ السلة" onPress={clear} />
        </>
      }
    />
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

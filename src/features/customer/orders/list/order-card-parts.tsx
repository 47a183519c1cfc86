import { counted } from '@/core/format/counted'
import type { Address } from '@/core/routes/address'
import type { OrderSummaryModel } from '@/data/orders/order-summary'
import { Pressable } from '@/ui/cards/pressable'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/build-outline-rounded'
import ChevronIcon from '~icons/material-symbols/chevron-left-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import { orderStatusLook } from './order-status-look'

export const deliveryQuestion = (order: OrderSummaryModel) =>
  order.deliveryDisputed ? 'بلاغ عدم الاستلام قيد المتابعة' : 'هل تم تسليم الطلب لك؟'

/** Asks whether the order came. The answer is given on the order's own page. */
export function DeliveryConfirmationPrompt({ order, href }: { order: OrderSummaryModel; href: Address }) {
  const { deliveryDisputed: disputed, deliveryConfirmationLabel } = order
  const Icon = disputed ? SupportIcon : BoxIcon
  const text = disputed
    ? 'افتح الطلب لتأكيد وصوله لاحقًا أو متابعة البلاغ.'
    : 'افتح الطلب واختر: نعم استلمت، أو لا لم أستلم.'
  return (
    <Pressable
      href={href}
      className={cx(
        'flex items-center gap-2 rounded-field px-3 py-1.5',
        disputed ? 'bg-warning-soft text-warning' : 'bg-info-soft text-info',
      )}
    >
      <Icon aria-hidden className="size-6 shrink-0" />
      <span className="min-w-0 flex-1 text-sm">
        <span className="block font-bold">{deliveryQuestion(order)}</span>
        <span className="block truncate">{deliveryConfirmationLabel.trim() || text}</span>
      </span>
      <ChevronIcon aria-hidden className="size-6 shrink-0" />
    </Pressable>
  )
}

const steps = ['جديد', 'تأكيد', 'تجهيز', 'تسليم']

export function StatusProgress({ status }: { status: string }) {
  const { step: reached, tone } = orderStatusLook(status)
  const isOver = tone === 'error'
  return (
    <ol aria-hidden className="grid grid-cols-4 gap-1.5 text-center text-xs">
      {steps.map((label, step) => (
        <li key={label} className={step <= reached ? 'font-bold' : 'text-muted'}>
          <span
            className={cx(
              'mb-1 block h-1.5 rounded-full',
              isOver ? 'bg-danger/30' : step <= reached ? 'bg-success' : 'bg-sunken',
            )}
          />
          {label}
        </li>
      ))}
    </ol>
  )
}

const shown = 3

export function ItemsPreview({ items }: Pick<OrderSummaryModel, 'items'>) {
  if (!items.length) return null
  const more = items.slice(shown).reduce((sum, { quantity }) => sum + quantity, 0)
  return (
    <ul className="divide-y divide-line rounded-field border border-line px-3 text-sm">
      {items.slice(0, shown).map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state, and the server may leave out ids
        <li key={index} className="flex items-center gap-2 py-2">
          <PartIcon aria-hidden className="size-4 shrink-0 text-muted" />
          <span className="min-w-0 flex-1">{isolate(item.name)}</span>
          <bdi className="font-bold">× {item.quantity}</bdi>
        </li>
      ))}
      {more > 0 && <li className="py-2 text-muted">{`+ ${counted(more, 'قطعة أخرى', 'قطع أخرى')}`}</li>}
    </ul>
  )
}

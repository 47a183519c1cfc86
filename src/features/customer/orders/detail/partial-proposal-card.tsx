import { formatMoney } from '@/core/format/number'
import { cancellingQuestion } from '@/data/orders/order-cancellation'
import type { OrderDetail, PartialProposal } from '@/data/orders/order-detail'
import { ordersRepository } from '@/data/orders/orders-repository'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { confirm } from '@/ui/dialogs/confirm'
import SplitIcon from '~icons/material-symbols/arrow-split-rounded'
import PartIcon from '~icons/material-symbols/build-outline-rounded'

/** The store cannot deliver everything: the customer takes what there is, or gives the order up. */
export function PartialProposalCard({ order, proposal }: { order: OrderDetail; proposal: PartialProposal }) {
  const decide = useAction(
    (decision: 'APPROVE' | 'REJECT') => ordersRepository.decidePartialOrderProposal(order.id, proposal.id, decision),
    {
      done: (_, decision) =>
        decision === 'APPROVE'
          ? 'تم اعتماد الكميات المتاحة وسيبدأ المتجر بالتجهيز'
          : 'تم رفض العرض الجزئي وإلغاء الطلب',
      failed: 'تعذر تسجيل القرار: ',
      lookIn: 'تفاصيل الطلب',
    },
  )
  const reject = async () => {
    const sure = await confirm({
      title: 'رفض وإلغاء الطلب',
      message: cancellingQuestion(order.orderNumber, order.paymentStatus),
      confirmLabel: 'نعم، إلغاء الطلب',
      cancelLabel: 'تراجع',
      danger: true,
    })
    if (sure) decide.run('REJECT')
  }
  return (
    <AppCard tone="warning" label="عرض توفر جزئي يحتاج قرارك" className="grid gap-3">
      <h2 className="flex items-center gap-2 font-bold">
        <SplitIcon aria-hidden className="size-6 shrink-0 text-warning" />
        عرض توفر جزئي يحتاج قرارك
      </h2>
      <p>
        يقترح المتجر تنفيذ الكميات المتاحة فقط بإجمالي{' '}
        <bdi>{formatMoney(proposal.proposedTotal, proposal.currency)}</bdi>.
      </p>
      {proposal.merchantNote && <p className="text-sm text-muted">{proposal.merchantNote}</p>}
      {proposal.lines.length > 0 && (
        <ul className="grid gap-1.5">
          {proposal.lines.map((line, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
            <li key={index} className="flex items-center gap-2 text-sm">
              <PartIcon aria-hidden className="size-4 shrink-0 text-muted" />
              {`${line.requestedQuantity} مطلوبة ← ${line.proposedQuantity} متاحة${line.reason && ` — ${line.reason}`}`}
            </li>
          ))}
        </ul>
      )}
      <div className="grid gap-3 sm:grid-cols-2">
        <AppButton
          label="موافقة على الكميات"
          busy={decide.busyWith('APPROVE')}
          disabled={decide.busy}
          onPress={() => decide.run('APPROVE')}
          className="sm:order-last"
        />
        <AppButton
          outlined
          tone="danger"
          label="رفض وإلغاء الطلب"
          busy={decide.busyWith('REJECT')}
          disabled={decide.busy}
          onPress={reject}
        />
      </div>
    </AppCard>
  )
}

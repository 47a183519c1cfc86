import { counted } from '@/core/format/counted'
import type { EstimateTotals } from '@/data/maintenance/orders/estimate-form'
import { dateLabel, estimateStatus, partSource, repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import { type Estimate, replacementNote } from '@/data/maintenance/orders/maintenance-order'
import type { EstimateDecision } from '@/data/maintenance/orders/maintenance-repository'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppExpander } from '@/ui/layout/app-expander'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import CheckIcon from '~icons/material-symbols/check-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import type { OrderProps } from './order-cards'

/** Only the customer answers an estimate. */
type Answering = { onAnswer?: (estimate: Estimate, decision: EstimateDecision) => void }

export function EstimatesCard({ order, onAnswer }: OrderProps & Answering) {
  return (
    <AppPanel stack title="تقديرات التكلفة المعتمدة بالإصدارات">
      {!order.estimates.length && <p className="text-muted">لم يُنشأ تقدير بعد.</p>}
      {order.estimates.map(estimate => (
        <EstimateSection key={`${estimate.id} ${estimate.status}`} {...{ order, estimate, onAnswer }} />
      ))}
    </AppPanel>
  )
}

const lineNote = (line: Estimate['lines'][number]) =>
  line.isPart
    ? `المصدر: ${partSource(line.partSource)} • الضمان: ${counted(line.warrantyDays, 'يوم', 'أيام')}\n${line.warrantyTerms}`
    : 'أجور عمل'

export function EstimateAmounts({ of }: { of: EstimateTotals }) {
  const amount = (value: number) => (Number.isNaN(value) ? '—' : repairMoney(value, of.currency))
  return (
    <>
      <AppAmountRow label="الأجور: " amount={amount(of.laborTotal)} />
      <AppAmountRow label="القطع: " amount={amount(of.partsTotal)} />
      <AppAmountRow label="الخصم: " amount={amount(of.discountAmount)} />
      <AppAmountRow label="الضريبة: " amount={amount(of.taxAmount)} />
      <AppAmountRow total label="الإجمالي: " amount={amount(of.grandTotal)} />
    </>
  )
}

function EstimateSection({ order, estimate, onAnswer }: OrderProps & { estimate: Estimate } & Answering) {
  const amount = (value: number) => repairMoney(value, estimate.currency)
  return (
    <AppExpander
      title={`الإصدار ${estimate.revisionNumber} • ${amount(estimate.grandTotal)}`}
      subtitle={<Joined parts={[estimateStatus(estimate.status), replacementNote(order, estimate)]} />}
      open={estimate.status === 'SENT' || estimate.status === 'APPROVED'}
    >
      <div className="grid grid-cols-1 gap-3">
        {estimate.lines.map((line, position) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of an estimate never change
          <div key={position} className="flex items-start justify-between gap-3">
            <div className="min-w-0 break-words">
              <p className="font-bold">{isolate(line.description)}</p>
              <p className="text-sm whitespace-pre-line text-muted">{isolate(lineNote(line))}</p>
            </div>
            <bdi className="shrink-0">{amount(line.lineTotal)}</bdi>
          </div>
        ))}
        {estimate.notes && <p className="whitespace-pre-line text-muted">{isolate(estimate.notes)}</p>}
        <div className="border-t border-line pt-2">
          <EstimateAmounts of={estimate} />
        </div>
        {onAnswer && estimate.status === 'SENT' && order.status !== 'CANCELLED' && (
          <div className="grid gap-2 sm:flex sm:flex-wrap">
            <AppButton icon={CheckIcon} label="اعتماد كامل التقدير" onPress={() => onAnswer(estimate, 'APPROVE')} />
            <AppButton
              outlined
              tone="danger"
              icon={CloseIcon}
              label="رفض وإعادة للورشة"
              onPress={() => onAnswer(estimate, 'REJECT')}
            />
          </div>
        )}
      </div>
    </AppExpander>
  )
}

/** Whose money is with whom once a repair is called off: nothing gives it back by itself. */
export function PaidBeforeCancelling({ order, customerView }: OrderProps & { customerView?: boolean }) {
  if (order.status !== 'CANCELLED' || order.paid <= 0) return null
  const paid = repairMoney(order.paid, order.currency)
  return (
    <AppNotice tone="warning" icon={PaymentIcon}>
      {customerView
        ? `دفعت ${paid} قبل إلغاء الأمر. على الورشة رد المبلغ إليك إن لم ترده بعد.`
        : `دفع العميل ${paid} قبل إلغاء الأمر. رد المبلغ إليه إن لم ترده بعد.`}
    </AppNotice>
  )
}

export function InvoiceCard({ order }: OrderProps) {
  const { invoice, warranty, currency } = order
  if (!invoice) return null
  return (
    <AppPanel stack title="الفاتورة والضمان">
      <AppFacts
        blank="—"
        facts={[
          ['رقم الفاتورة', invoice.number],
          ['تاريخ الإصدار', dateLabel(invoice.issuedAt)],
          ['الإجمالي', repairMoney(order.total, currency)],
          ['المحصّل', repairMoney(order.paid, currency)],
          order.status === 'CANCELLED'
            ? ['يُرد للعميل', repairMoney(order.paid, currency)]
            : ['المتبقي', repairMoney(order.balance, currency)],
          ['الضمان حتى', dateLabel(warranty?.until ?? null)],
          ['شروط الضمان', warranty?.terms],
        ]}
      />
      {invoice.snapshotHash && (
        <p className="text-sm break-all text-muted">
          بصمة الفاتورة: <bdi>{invoice.snapshotHash}</bdi>
        </p>
      )}
    </AppPanel>
  )
}

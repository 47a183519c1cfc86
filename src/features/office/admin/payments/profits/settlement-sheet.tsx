import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { adminPaymentsRepository } from '@/data/admin/payments/admin-payments-repository'
import type { Period } from '@/data/admin/payments/payment-filters'
import { paymentMoney } from '@/data/admin/payments/payment-labels'
import type { PaymentRecord } from '@/data/admin/payments/payment-record'
import { personalDraft } from '@/data/auth/personal-draft'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { AppCheckRow } from '@/ui/fields/toggles'
import { type FormDraft, useFields } from '@/ui/fields/use-fields'

interface Typed extends Period {
  amount: string
  /** The small amount that was confirmed. */
  meant: string
  notes: string
}

interface SettlementSheetProps extends Asked<true> {
  /** A balance, or a suggestion to pay it out. */
  record: PaymentRecord
  period: Period
  /** The policy's least payout. A smaller one has to be confirmed, as it may come of a misplaced point. */
  least: number
}

/** What was typed comes back only while as much is due: part of the balance may have been settled since. */
function draftOf({ organizationId, amountDue }: PaymentRecord): FormDraft<Partial<Typed>> {
  const draft = personalDraft<Partial<Typed> & { due?: number }>(`brintova.settlement.${organizationId}`)
  return {
    ...draft,
    read() {
      const { due, ...typed } = draft.read()
      return due === amountDue ? typed : {}
    },
    keep: changes => draft.keep(Object.keys(changes).length ? { ...changes, due: amountDue } : {}),
  }
}

export function SettlementSheet({ record, period, least, answer }: SettlementSheetProps) {
  const isSmall = (typed: string) => (parseTypedNumber(typed) ?? least) < least
  const isAmount = number({ above: 0, message: 'راجع البيانات المدخلة ثم حاول مرة أخرى.' })
  const form = useFields<Typed>(
    {
      amount: formatNumber(record.amountDue, { decimals: 2 }),
      meant: '',
      notes: 'تسوية من إدارة المدفوعات والحسابات',
      ...period,
    },
    {
      amount: (typed, all) =>
        isAmount(typed, all) ||
        (isSmall(typed) &&
          all.meant !== typed &&
          `أقل من حد التسوية ${paymentMoney(least)}. أكّد المبلغ أدناه إن كنت تقصده.`),
    },
    { draft: draftOf(record) },
  )
  const { amount, meant } = form.values
  return (
    <FormDialog
      title="إنشاء تسوية مالية"
      message={record.providerName}
      form={form}
      send={({ amount, meant: _, notes, periodStart, periodEnd, ...rest }) =>
        adminPaymentsRepository.createSettlement({
          ...nothingLeft(rest),
          organizationId: record.organizationId,
          amount: parseTypedNumber(amount) ?? 0,
          periodStart,
          periodEnd,
          notes: notes.trim(),
        })
      }
      submitLabel="إنشاء التسوية"
      done="تم إنشاء طلب التسوية"
      lookIn="قائمة التسويات"
      failed="تعذر إنشاء التسوية: "
      answer={answer}
    >
      <AppTextField label="المبلغ" keyboard="decimal" autoFocus {...form.field('amount')} />
      {!isAmount(amount, null) && isSmall(amount) && (
        <AppCheckRow
          label={`تأكيد تسوية بمبلغ ${paymentMoney(parseTypedNumber(amount) ?? 0)} فقط`}
          checked={meant === amount}
          onChange={on => form.set({ meant: on ? amount : '' })}
        />
      )}
      <AppTextField label="ملاحظة" {...form.field('notes')} />
    </FormDialog>
  )
}

import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { adminPaymentsRepository } from '@/data/admin/payments/admin-payments-repository'
import type { Period } from '@/data/admin/payments/payment-filters'
import type { PaymentRecord } from '@/data/admin/payments/payment-record'
import { FormDialog } from '@/shell/forms/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

/** For a suggestion or a balance. */
export function SettlementSheet({ record, period, answer }: { record: PaymentRecord; period: Period } & Asked<true>) {
  const form = useFields(
    { amount: formatNumber(record.amountDue, { decimals: 2 }), notes: 'تسوية من إدارة المدفوعات والحسابات' },
    { amount: number({ above: 0, message: 'راجع البيانات المدخلة ثم حاول مرة أخرى.' }) },
  )
  return (
    <FormDialog
      title="إنشاء تسوية مالية"
      message={record.providerName}
      form={form}
      send={({ amount, notes }) =>
        adminPaymentsRepository.createSettlement({
          organizationId: record.organizationId,
          amount: parseTypedNumber(amount) ?? 0,
          ...period,
          notes: notes.trim(),
        })
      }
      submitLabel="إنشاء التسوية"
      done="تم إنشاء طلب التسوية"
      failed="تعذر إنشاء التسوية: "
      answer={answer}
    >
      <AppTextField label="المبلغ" keyboard="decimal" autoFocus {...form.field('amount')} />
      <AppTextField label="ملاحظة" {...form.field('notes')} />
    </FormDialog>
  )
}

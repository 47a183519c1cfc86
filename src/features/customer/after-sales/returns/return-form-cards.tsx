import { formatMoney } from '@/core/format/number'
import { choicesOf } from '@/core/texts/labels'
import { partConditions, refundMethodLabel, returnMethods } from '@/data/after-sales/case-labels'
import {
  canBeReturned,
  chosenQuantity,
  chosenRefundMethod,
  offeredRefundMethods,
  type ReturnForm,
  selectedAmount,
  selectedDiscount,
} from '@/data/after-sales/case-requests'
import type { CustomerReturnOptionsModel } from '@/data/after-sales/return-models'
import { AppPanel } from '@/ui/cards/app-panel'
import { cx } from '@/ui/cx'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppStepper } from '@/ui/fields/app-stepper'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow } from '@/ui/fields/toggles'
import type { Fields } from '@/ui/fields/use-fields'

interface FormCardProps {
  options: CustomerReturnOptionsModel
  form: Fields<ReturnForm>
}

export function ItemsCard({ options, form }: FormCardProps) {
  const discount = selectedDiscount(options, form.values)
  const worth = selectedAmount(options, form.values)
  return (
    <AppPanel stack title="اختر القطع والكميات">
      {options.items.map(item => {
        const quantity = chosenQuantity(item, form.values)
        const choose = (to: number) => form.set({ quantities: { ...form.values.quantities, [item.id]: to } })
        return (
          <div
            key={item.id}
            className={cx('rounded-field border px-3', quantity ? 'border-primary bg-primary-soft' : 'border-line')}
          >
            <AppCheckRow
              label={item.title}
              help={`طلبت ${item.quantity} • قابل للإرجاع ${item.maxReturnQuantity} • ${formatMoney(item.unitPrice, options.currency)}`}
              checked={quantity > 0}
              onChange={canBeReturned(item) ? ticked => choose(ticked ? 1 : 0) : undefined}
            />
            {item.blockedReason && <p className="pb-2 text-sm text-danger">{item.blockedReason}</p>}
            {quantity > 0 && (
              <div className="flex justify-end pb-2">
                <AppStepper label="الكمية" value={quantity} min={1} max={item.maxReturnQuantity} onChange={choose} />
              </div>
            )}
          </div>
        )
      })}
      {discount > 0 && (
        <p className="text-sm text-muted">
          {`قيمتها ${formatMoney(worth, options.currency)}، يُخصم منها نصيبها من خصم الطلب، فيعود إليك ${formatMoney(worth - discount, options.currency)}.`}
        </p>
      )}
    </AppPanel>
  )
}

const longestDetails = 700

export function ReasonCard({ options, form }: FormCardProps) {
  return (
    <AppPanel stack title="سبب الطلب والتفاصيل">
      <AppDropdown
        label="سبب الإرجاع"
        choices={options.reasons.map(value => ({ value, label: value }))}
        {...form.choice('reason')}
      />
      <AppTextField
        label="وصف المشكلة"
        hint="اشرح المشكلة ومتى ظهرت وهل تم تركيب القطعة"
        lines={4}
        maxLength={longestDetails}
        help={`${form.values.details.length}/${longestDetails}`}
        {...form.field('details')}
      />
    </AppPanel>
  )
}

export const accountHint = 'البنك ورقم الحساب واسم صاحبه'

export function ReturnMethodCard({ options, form }: FormCardProps) {
  const refundMethod = chosenRefundMethod(options, form.values)
  const note =
    refundMethod === 'BANK_TRANSFER'
      ? { label: 'الحساب الذي يُحوّل إليه المبلغ', hint: accountHint }
      : { label: 'ملاحظة تواصل اختيارية' }
  return (
    <AppPanel stack title="طريقة الإرجاع والاسترداد">
      <AppDropdown label="طريقة تسليم المرتجع" choices={choicesOf(returnMethods)} {...form.choice('returnMethod')} />
      <AppDropdown
        label="طريقة الاسترداد"
        choices={offeredRefundMethods(options).map(value => ({ value, label: refundMethodLabel(value) }))}
        {...form.choice('refundMethod')}
        value={refundMethod}
      />
      <AppTextField {...note} {...form.field('contactNote')} />
      <AppDropdown label="حالة القطعة" choices={choicesOf(partConditions)} {...form.choice('conditionCode')} />
    </AppPanel>
  )
}

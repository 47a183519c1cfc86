import { nothingLeft } from '@/core/http/body'
import type { AdminOrder } from '@/data/admin/orders/admin-order'
import {
  nextOrderStatus,
  orderCustomerName,
  orderMoney,
  orderNumber,
  orderStatusChoices,
  orderStatusLabel,
  orderStoreName,
} from '@/data/admin/orders/order-status'
import { failureMessage } from '@/data/query/run-write'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { Joined } from '@/ui/text/joined'
import { changeOrderStatus, isFinalStatus, questionOf, reasonHelp, wantsReason } from './change-order-status'
import { OrderPayment } from './order-payment'

export function OrderStatusSheet({ order, answer }: { order: AdminOrder } & Asked<true>) {
  const form = useFields(
    { status: nextOrderStatus(order.status), confirmed: '', reason: '' },
    { status: required(), reason: (typed, all) => wantsReason(all.status) && required()(typed, all) },
  )
  const { status, confirmed } = form.values
  const question = questionOf(order, status)
  return (
    <FormDialog
      title="تحديث حالة طلب منتج"
      message={`${orderNumber(order)} • ${orderStoreName(order)}`}
      form={form}
      send={({ status, confirmed: _, reason, ...rest }) => {
        nothingLeft(rest)
        const note = wantsReason(status) ? reason.trim() : 'Updated from admin product orders page'
        return changeOrderStatus(order, status, note)
      }}
      done={outcome => outcome.message || `تم تحديث الطلب إلى ${orderStatusLabel(outcome.status)}`}
      failed={(_reason, error) => failureMessage(error, 'تعذر تحديث حالة الطلب')}
      submitLabel="تحديث الحالة"
      lookIn="قائمة الطلبات"
      danger={isFinalStatus(status)}
      disabled={question !== '' && confirmed !== status}
      answer={answer}
    >
      <div>
        <b>
          <Joined parts={[orderCustomerName(order), orderMoney(order)]} />
        </b>
        <OrderPayment order={order} />
      </div>
      <AppDropdown
        label="الحالة الجديدة"
        choices={orderStatusChoices.filter(({ value }) => value !== order.status)}
        {...form.choice('status')}
      />
      {wantsReason(status) && <AppTextField label="السبب" help={reasonHelp} lines={2} {...form.field('reason')} />}
      {question && (
        <AppCheckRow
          label={`تأكيد أن الطلب يصبح «${orderStatusLabel(status)}»`}
          help={question}
          checked={confirmed === status}
          onChange={on => form.set({ confirmed: on ? status : '' })}
        />
      )}
    </FormDialog>
  )
}

import { formatMoney } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrderDetailQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { merchantOrdersRepository } from '@/data/merchant/orders/merchant-orders-repository'
import { isPaid } from '@/data/merchant/orders/order-rules'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { AppChip } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { followOthers } from './order-work'

const quickReasons = ['الكمية غير متوفرة', 'السعر يحتاج مراجعة', 'الفرع مغلق حاليًا', 'المنتج غير متاح']

interface RejectOrderProps {
  order: MerchantOrderModel
  status: 'CANCELLED' | 'REJECTED'
  done: string
}

export function RejectOrderSheet({ order: opened, status, done, answer }: RejectOrderProps & Asked<true>) {
  // The customer may transfer while the reason is being typed.
  const order = usePageData(merchantOrderDetailQuery(opened.id), followOthers).data ?? opened
  const form = useFields({ reason: '' }, { reason: required('اكتب سبب الرفض') })
  const sum = formatMoney(order.total - order.refundedAmount, order.currency)
  // Also a refused one: of a transfer that was too small, the store may hold the money all the same.
  const isTransferred = order.requiresPaymentProof && order.hasPaymentProof
  const paysBack =
    isPaid(order) && !order.isPayAtReceipt
      ? `\nدفع العميل هذا الطلب، فيعود إليه ${sum}.`
      : isTransferred
        ? `\nأرسل العميل سند تحويل. إن وصلك منه مبلغ فأعده إليه بنفسك.`
        : ''
  return (
    <FormDialog
      danger
      title={`رفض الطلب ${order.orderNumber}`}
      message={`اكتب سببًا واضحًا ليظهر في سجل الطلب ويصل للعميل.${paysBack}`}
      form={form}
      send={({ reason, ...rest }) =>
        merchantOrdersRepository.updateOrderStatus(order.id, status, {
          ...nothingLeft(rest),
          note: reason,
          before: opened.status,
        })
      }
      submitLabel="تأكيد الرفض"
      done={done}
      lookIn="قائمة الطلبات"
      answer={answer}
    >
      <div className="flex flex-wrap gap-2">
        {quickReasons.map(reason => (
          <AppChip
            key={reason}
            label={reason}
            selected={reason === form.values.reason}
            onPress={() => form.set({ reason })}
          />
        ))}
      </div>
      <AppTextField label="سبب الرفض" lines={3} {...form.field('reason')} />
    </FormDialog>
  )
}

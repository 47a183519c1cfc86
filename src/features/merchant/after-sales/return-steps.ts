import { merchantAfterSalesRepository as repository } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import { type MerchantReturnRequest, refundRefusal } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { askReason } from '@/shell/saving/ask-reason'
import { ask } from '@/ui/dialogs/ask'
import { ReceiveReturn } from './receive-return'

interface ReturnStep {
  label: string
  /** Used in the details, where there is room. */
  longLabel?: string
  danger?: boolean
  /** Asks for the note and sends it; true once the server has accepted. */
  take: () => Promise<boolean>
}

/** What the store can do with a return in its present status, the likeliest first. */
export function stepsOf(request: MerchantReturnRequest): ReturnStep[] {
  const { status, customerName, amount, currency } = request
  const about = { label: 'ملاحظة', message: `${customerName} • ${merchantMoney(amount, currency)}` }
  const approve = () =>
    askReason({
      ...about,
      title: 'قبول المرتجع',
      hint: 'يقرؤها العميل، مثال: مقبول حسب سياسة الإرجاع',
      send: note => repository.decideMerchantReturn(request, 'APPROVED', note),
      done: 'تم قبول المرتجع',
    })
  const reject = () =>
    askReason({
      ...about,
      message: `${about.message}\nلا يمكنك قبوله بعد الرفض.`,
      title: 'رفض المرتجع',
      label: 'السبب',
      hint: 'يقرؤه العميل',
      required: true,
      danger: true,
      send: note => repository.decideMerchantReturn(request, 'REJECTED', note),
      done: 'تم رفض المرتجع',
    })
  const receive = async () => (await ask(ReceiveReturn, { request })) === true
  const refusal = refundRefusal(request)
  const refused = refusal === null ? '' : `\nرفضت المالية هذا الاسترداد من قبل${refusal && `: ${refusal}`}`
  const refund = () =>
    askReason({
      ...about,
      message: about.message + refused,
      title: 'تنفيذ الاسترداد المالي',
      hint: 'يقرؤها العميل',
      send: note => repository.refundMerchantReturn(request, note),
      done: 'تم تسجيل الاسترداد المالي',
    })

  switch (status) {
    case 'PENDING':
      return [
        { label: 'قبول', take: approve },
        { label: 'رفض', danger: true, take: reject },
      ]
    case 'APPROVED':
      return [{ label: 'استلام', longLabel: 'تسجيل استلام المنتج المرتجع', take: receive }]
    case 'RECEIVED':
      return [{ label: 'استرداد', longLabel: 'تنفيذ الاسترداد المالي', take: refund }]
    default:
      return []
  }
}

import { merchantAfterSalesRepository as repository } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import type { MerchantReturnRequest } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { askReason } from '@/shell/saving/ask-reason'

interface ReturnStep {
  label: string
  /** Used in the details, where there is room. */
  longLabel?: string
  danger?: boolean
  /** Asks for the note and sends it; true once the server has accepted. */
  take: () => Promise<boolean>
}

/** What the store can do with a return in its present status, the likeliest first. */
export function stepsOf({ id, status, customerName, amount, currency }: MerchantReturnRequest): ReturnStep[] {
  const about = { label: 'ملاحظة', message: `${customerName} • ${merchantMoney(amount, currency)}` }
  const approve = () =>
    askReason({
      ...about,
      title: 'قبول المرتجع',
      hint: 'ملاحظة للتوثيق، مثال: مقبول حسب سياسة الإرجاع',
      send: note => repository.decideMerchantReturn(id, 'APPROVED', note),
      done: 'تم قبول المرتجع',
    })
  const reject = () =>
    askReason({
      ...about,
      title: 'رفض المرتجع',
      label: 'السبب',
      hint: 'سبب الرفض مطلوب للتوثيق وإبلاغ العميل',
      required: true,
      danger: true,
      send: note => repository.decideMerchantReturn(id, 'REJECTED', note),
      done: 'تم رفض المرتجع',
    })
  const receive = () =>
    askReason({
      ...about,
      title: 'استلام المنتج المرتجع',
      hint: 'حالة المنتج عند الاستلام',
      send: note => repository.receiveMerchantReturn(id, note),
      done: 'تم تسجيل استلام المرتجع وإرجاعه للمخزون',
    })
  const refund = () =>
    askReason({
      ...about,
      title: 'تنفيذ الاسترداد المالي',
      hint: 'ملاحظة الاسترداد',
      send: note => repository.refundMerchantReturn(id, note),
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

import { merchantAfterSalesRepository as repository } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import type { MerchantDisputeCase } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { askReason } from '@/shell/saving/ask-reason'

// Each asks for its text and sends it; true once the server has accepted.

const about = ({ orderNumber, customerName }: MerchantDisputeCase) => `نزاع الطلب ${orderNumber} • ${customerName}`

export const replyToDispute = (dispute: MerchantDisputeCase) =>
  askReason({
    message: about(dispute),
    title: 'إضافة رد على النزاع',
    label: 'الرد',
    hint: 'اكتب رد التاجر للعميل أو للدعم',
    required: true,
    submitLabel: 'حفظ',
    send: message => repository.addMerchantDisputeMessage(dispute.id, message),
    done: 'تمت إضافة الرد',
  })

export const reviewDispute = (dispute: MerchantDisputeCase) =>
  askReason({
    message: about(dispute),
    title: 'قيد المراجعة',
    label: 'ملاحظة',
    hint: 'يقرؤها العميل',
    submitLabel: 'حفظ',
    send: note => repository.updateMerchantDisputeStatus(dispute.id, note, dispute.status),
    done: 'تم تحديث حالة النزاع',
  })

/** Deciding for the customer pays back, which a swap must not. */
function whatGoesBack({ refundable, neverCame }: MerchantDisputeCase) {
  const sum = refundable === null ? 'كل ما دفعه' : merchantMoney(refundable, 'YER')
  const paysBack = refundable === 0 ? 'لا يعود إلى العميل مبلغ بهذا القرار.' : `يعود إلى العميل بهذا القرار: ${sum}.`
  if (neverCame) return `يُلغى الطلب لأنه لم يصل. ${paysBack}\nإن كنت سترسله من جديد فاكتب ذلك بزر «إضافة رد».`
  return refundable === 0 ? paysBack : `${paysBack}\nإن اتفقتما على استبدال القطعة فاكتب ذلك بزر «إضافة رد».`
}

export const decideDispute = (dispute: MerchantDisputeCase, { accepts }: { accepts: boolean }) =>
  askReason({
    message: accepts ? `${about(dispute)}\n${whatGoesBack(dispute)}` : about(dispute),
    title: accepts ? 'حل النزاع لصالح العميل' : 'رفض مطالبة العميل',
    label: 'القرار',
    hint: 'اكتب قرار النزاع النهائي بوضوح',
    help: 'يقرؤه العميل',
    required: true,
    danger: !accepts,
    submitLabel: 'حفظ',
    send: note => repository.resolveMerchantDispute(dispute, accepts ? 'MERCHANT_ACCEPTED' : 'MERCHANT_REJECTED', note),
    done: 'تم إغلاق النزاع بالقرار',
  })

import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import type { Transfer } from '@/data/cart/checkout/order-placement'
import { UnknownPaymentOutcome } from '@/data/cart/checkout/payment-repository'
import type { PickedFile } from '@/platform/pick-files'
import type { CheckoutServices } from './checkout-services'
import type { OrderNews } from './order-news'
import { receiptType } from './receipt'

/** The receipt of a transfer, for the order that was just placed. Never fails: the order stands, whatever becomes of it. */
export async function sendProof(
  payment: CheckoutServices['payment'],
  orderId: string,
  transfer: Transfer,
  receipt: PickedFile | null,
  currency: string,
): Promise<OrderNews> {
  if (!orderId || !receipt) return 'proofOwed'
  try {
    const { bytes, name } = receipt
    const upload = () => payment.uploadPaymentReceipt({ bytes, fileName: name, mimeType: receiptType(receipt) })
    // A second copy of the picture harms nobody, and after this page it would have to be chosen anew.
    const file = await upload().catch(error => {
      if (writeMayHaveReachedServer(error)) return upload()
      throw error
    })
    await payment.submitPaymentProof({
      ...transfer,
      orderId,
      currency,
      proofFileId: file.id,
      note: 'تم إرفاق السند أثناء تأكيد الطلب من صفحة الدفع.',
    })
    return 'proofSent'
  } catch (error) {
    return error instanceof UnknownPaymentOutcome ? 'proofUnknown' : 'proofOwed'
  }
}

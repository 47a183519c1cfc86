import { receiptMimeType } from '@/data/cart/checkout/proof-form'
import type { PickedFile } from '@/platform/pick-files'

/** The largest one that the server takes. */
const mostBytes = 10 * 1024 * 1024

/** A camera's pictures may come without an ending. */
export const receiptType = ({ name }: PickedFile) => (name.includes('.') ? receiptMimeType(name.trim()) : 'image/jpeg')

export const isReceipt = (file: PickedFile) =>
  file.bytes.length > 0 && file.bytes.length <= mostBytes && receiptType(file) !== 'application/octet-stream'

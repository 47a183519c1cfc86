import { firstAmount, firstText, firstTruth, isMap, type JsonMap, toText } from '@/core/read/read'

/** The texts of a list that are not blank; of a map in it, the text under the first of `keys`. */
export const textsIn = (list: unknown, ...keys: string[]) =>
  (Array.isArray(list) ? list : [])
    .map(one => (isMap(one) ? firstText(one, ...keys) : toText(one)))
    .filter(text => text.trim())

/** The files of a record or a message, each named by its id or its address. */
export const readFiles = (map: JsonMap) => [...new Set(textsIn(map.attachments, 'id', 'fileId', 'fileUrl', 'url'))]

/** What the customer chose in a return, and what the order's discount takes off its parts. */
export const readReturnTerms = (map: JsonMap) => ({
  discount: firstAmount(map, 'discount'),
  returnMethod: firstText(map, 'returnMethod'),
  refundMethod: firstText(map, 'refundMethod'),
  conditionCode: firstText(map, 'conditionCode'),
})
export type ReturnTerms = ReturnType<typeof readReturnTerms>

/** What a customer's return and dispute have alike. */
export const readCase = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  publicId: firstText(map, 'publicId', 'id'),
  orderId: firstText(map, 'orderId'),
  orderNumber: firstText(map, 'orderNumber'),
  organizationName: firstText(map, 'organizationName') || 'المتجر',
  merchantResponse: firstText(map, 'merchantResponse'),
  canEscalate: firstTruth(map, 'canEscalate') ?? false,
  slaBreached: firstTruth(map, 'sla.breached') ?? false,
})

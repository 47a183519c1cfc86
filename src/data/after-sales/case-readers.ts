import { firstAmount, firstText, firstTruth, givenText, isMap, type JsonMap, toText } from '@/core/read/read'

/** The texts of a list that are not blank; of a map in it, the text under the first of `keys`. */
export const textsIn = (list: unknown, ...keys: string[]) =>
  (Array.isArray(list) ? list : [])
    .map(one => (isMap(one) ? givenText(one, ...keys) : toText(one)))
    .filter(text => text.trim())

/** What the customer chose in a return, and what the order's discount takes off its parts. */
export const readReturnTerms = (map: JsonMap) => ({
  discount: firstAmount(map, 'discount'),
  returnMethod: givenText(map, 'returnMethod'),
  refundMethod: givenText(map, 'refundMethod'),
  conditionCode: givenText(map, 'conditionCode'),
})
export type ReturnTerms = ReturnType<typeof readReturnTerms>

/** What a customer's return and dispute have alike. */
export const readCase = (map: JsonMap) => ({
  id: firstText(map, 'id', 'publicId'),
  publicId: firstText(map, 'publicId', 'id'),
  orderId: givenText(map, 'orderId'),
  orderNumber: givenText(map, 'orderNumber'),
  organizationName: firstText(map, 'organizationName') || 'المتجر',
  merchantResponse: givenText(map, 'merchantResponse'),
  canEscalate: firstTruth(map, 'canEscalate') ?? false,
  slaBreached: firstTruth(map, 'sla.breached') ?? false,
})

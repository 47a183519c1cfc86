import { nothingLeft } from '@/core/http/body'
import { toWhole } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import {
  afterSalesRepository,
  type DisputeRequest,
  type ReturnRequest,
} from '@/data/after-sales/after-sales-repository'
import { CustomerDisputeModel } from './dispute-models'
import {
  type CustomerReturnItemModel,
  type CustomerReturnOptionsModel,
  CustomerReturnRequestModel,
} from './return-models'

/** What the customer has chosen on the return form. */
export const blankReturnForm = {
  /** By order line; a line without a quantity is not ticked. */
  quantities: {} as Record<string, number>,
  reason: '',
  details: '',
  contactNote: '',
  returnMethod: 'DELIVERY_PICKUP',
  refundMethod: 'WALLET',
  conditionCode: 'ORIGINAL',
  policyAccepted: false,
}
export type ReturnForm = typeof blankReturnForm

export const canBeReturned = (item: CustomerReturnItemModel) => item.returnable && item.maxReturnQuantity > 0

/** A draft may be older than the options, so it is held to what they allow now. */
export const chosenQuantity = (item: CustomerReturnItemModel, { quantities }: ReturnForm) =>
  canBeReturned(item) ? Math.min(quantities[item.id] ?? 0, item.maxReturnQuantity) : 0

export const selectedAmount = ({ items }: CustomerReturnOptionsModel, form: ReturnForm) =>
  items.reduce((sum, item) => sum + item.unitPrice * chosenQuantity(item, form), 0)

/** The chosen parts' share of the order's discount, which does not come back. */
export function selectedDiscount(options: CustomerReturnOptionsModel, form: ReturnForm) {
  const ordered = options.items.reduce((sum, { unitPrice, quantity }) => sum + unitPrice * quantity, 0)
  return ordered && Math.round((options.discount * selectedAmount(options, form)) / ordered)
}

export const offeredRefundMethods = ({ refundMethods }: CustomerReturnOptionsModel) =>
  refundMethods.length ? refundMethods : ['WALLET', 'BANK_TRANSFER', 'ORIGINAL_PAYMENT']

/** The choice while it is on offer, else the first that is: what is sent is always what is shown. */
export const amongOffered = (offered: readonly string[], chosen: string) =>
  offered.includes(chosen) ? chosen : (offered[0] ?? chosen)

export const chosenRefundMethod = (options: CustomerReturnOptionsModel, { refundMethod }: ReturnForm) =>
  amongOffered(offeredRefundMethods(options), refundMethod)

/** Why the request cannot be sent; empty when it can. */
export function returnObstacle(options: CustomerReturnOptionsModel, form: ReturnForm) {
  if (!options.canReturn) return options.blockedReason || 'هذا الطلب غير مؤهل للإرجاع'
  if (!options.items.some(item => chosenQuantity(item, form))) return 'اختر قطعة واحدة على الأقل للإرجاع'
  return form.policyAccepted ? '' : 'يجب الموافقة على سياسة الإرجاع والاسترداد'
}

export function returnRequestOf(
  options: CustomerReturnOptionsModel,
  form: ReturnForm,
  attachments: readonly string[],
): ReturnRequest {
  const {
    reason,
    details,
    contactNote,
    returnMethod,
    conditionCode,
    refundMethod: _method,
    quantities: _quantities,
    policyAccepted: _policy,
    ...rest
  } = form
  const items = options.items
    .map(item => ({
      orderItemId: toWhole(item.id) ?? item.id,
      listingId: toWhole(item.listingId) ?? item.listingId,
      quantity: chosenQuantity(item, form),
      unitPrice: item.unitPrice,
      reason,
    }))
    .filter(line => line.quantity > 0)
  return {
    ...nothingLeft(rest),
    requestType: 'RETURN',
    reason,
    refundMethod: chosenRefundMethod(options, form),
    returnMethod,
    items,
    details,
    contactNote,
    conditionCode,
    attachments,
  }
}

const linesOf = (quantities: readonly (readonly [id: string, quantity: number])[]) =>
  quantities
    .filter(([, quantity]) => quantity > 0)
    .sort()
    .join()

/** Gives the new return. An order may have had others before. */
export function sendReturnRequest(
  orderId: string,
  options: CustomerReturnOptionsModel,
  form: ReturnForm,
  attachments: readonly string[] = [],
  repository = afterSalesRepository,
) {
  const request = returnRequestOf(options, form, attachments)
  return createNew(
    async () => CustomerReturnRequestModel.fromMap(await repository.requestReturn(orderId, request)),
    // The order itself names no return that the store has refused by now.
    async () => (await repository.getMyReturns()).map(CustomerReturnRequestModel.fromMap),
    one =>
      one.reason === request.reason &&
      one.refundMethod === request.refundMethod &&
      one.returnMethod === request.returnMethod &&
      one.conditionCode === request.conditionCode &&
      // As chosen: what it took back can be returned no more, so the request would be without it now.
      linesOf(one.items.map(({ id, quantity }) => [id, quantity])) === linesOf(Object.entries(form.quantities)),
    one => one.publicId,
  )
}

/** Gives the new dispute. It may be closed by the time somebody looks. */
export const sendDisputeRequest = (orderId: string, request: DisputeRequest, repository = afterSalesRepository) =>
  createNew(
    async () => CustomerDisputeModel.fromMap(await repository.requestDispute(orderId, request)),
    async () => (await repository.getMyDisputes()).map(CustomerDisputeModel.fromMap),
    one => one.description === request.description && one.reasonCode === request.reasonCode,
    one => one.publicId,
  )

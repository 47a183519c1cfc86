/**
 * What releases before this one have left on phones, taken from them and reduced to what matters. Nobody changes it. When a
 * release is published, what it keeps in another shape than the one before is added.
 */
const delivery = {
  id: 56172,
  shipmentNumber: 'SH-56172',
  status: 'IN_TRANSIT',
  isAccepted: false,
  trackingNumber: 'TR-6172',
  driverName: 'سالم عبدالرب الحداد',
  shippingCompanyName: '',
  deliveryFee: 1800,
  currency: 'YER',
  createdAt: '2026-12-27T16:39:45.138Z',
  orderId: '6172',
  orderNumber: 'BR-6172',
  customerName: 'نبيل الوصابي',
  customerPhone: '+967775000005',
  organizationName: 'متجر النور لقطع الغيار',
  branchName: 'الفرع الرئيسي',
  destinationLabel: 'صنعاء - الصافية - شارع العشرين - جوار الجامع',
  notes: 'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.',
  destinationLatitude: 15.3467,
  destinationLongitude: 44.2236,
  distanceText: '3.6 كم',
  routeDistanceMeters: 1832,
  distanceFromOriginMeters: 4433,
  progressPercent: 0,
  lastLocationAt: '2026-12-28T00:06:01.338Z',
  liveTrackingActive: true,
  liveTrackingFresh: true,
  chatCanSend: true,
}
const checkout = {
  fulfillments: { '11': { branchId: '111', mode: 'pickup' } },
  addressId: 'adr-401',
  coupon: '',
  note: '',
  timing: 'PREPAID',
  paymentCode: 'MERCHANT_ACCOUNT_811',
  reference: 'TX-7788',
  paidAmount: 21300,
  senderName: null,
  senderIdentifier: null,
}
const transfers = [
  ['7099', { reference: 'TX-7788', senderName: 'أحمد', senderIdentifier: '771000001', declaredAmount: 5600 }],
]
/** Of a receipt that was not sent yet: for an order, and for a provider's plan, paid to the second account. */
const receipts = {
  order: { visit: 'm3k9x2', changes: { reference: 'TX-7788', senderName: 'أحمد سعيد' } },
  plan: { accountId: 802, reference: 'TX-7788' },
}

export const earlierReleases = {
  '8058825': { delivery, checkout, transfers, receipts },
  '2efa9f0': {
    delivery: { ...delivery, scheduledDeliveryAt: '' },
    checkout,
    receipts,
    transfers: { personId: 'u-1', last: transfers },
  },
}

/** The notes of a saved address, half-written: on the device, or in the tab. */
const form = { deliveryNotes: 'البوابة الزرقاء' }
export const halfAddresses: Record<string, { device?: object; tab?: object }> = {
  '49d1c88a': { device: { address_draft: { person: 'u-1', addressId: 'adr-401', form, suggested: {} } } },
  '05d95674': { tab: { 'brintova.address.adr-401': { person: 'u-1', draft: { form, suggested: {} } } } },
}

/** A reply in a dialog, which is known again by its page and words. */
const dialog = JSON.stringify([
  ...['/merchant/reviews', 'رد التاجر', 'عبدالسلام العزي: استبدلوا لي القطعة بدون نقاش.', null],
  { text: '' },
])
const texts = { [dialog]: { text: 'نعتذر عن التأخير' } }
export const halfReplies: Record<string, object> = {
  '49d1c88a': { 'brintova.typed': { person: 'u-3', texts } },
  '49d1c88a, signed out by the server': { 'brintova.interrupted': { person: 'u-3', address: '/', entry: '', texts } },
  '05d95674': { 'brintova.dialogs': { person: 'u-3', draft: { [dialog]: { text: texts[dialog] } } } },
}

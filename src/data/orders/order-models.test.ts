import { expect, test } from 'vitest'
import { CustomerShipmentTrackingModel } from './delivery/shipment-tracking'
import { needsPayment, OrderSummaryModel } from './order-summary'
import { plainStepNote } from './written-note'

test.each([
  [{ itemsCount: 3 }, { itemCount: 3, totalQuantity: 3, orderNumber: '', currency: 'YER', totalAmount: 0 }],
  [
    { items: [{}, {}, 5], total: '1500.50' },
    { itemCount: 2, totalQuantity: 2, totalAmount: 1500.5 },
  ],
  [
    { items: [{ quantity: 0 }], totalQuantity: '7', total: 'x' },
    { itemCount: 1, totalQuantity: 7, totalAmount: 0 },
  ],
  [
    { items: {}, organization: { name: 'X' }, merchantName: 'Y' },
    { items: [], merchantName: 'X' },
  ],
  [
    { status: 'PENDING', journey: { canCancel: 'true', canTrack: null } },
    { canCancel: false, canTrack: false },
  ],
  [
    { status: 'confirmed', journey: {} },
    { canCancel: true, canTrack: true, isCurrent: true },
  ],
  [{ status: 'PROCESSING' }, { canCancel: false, canTrack: false, isCurrent: true }],
  [{ status: 'delivered' }, { canReturn: true, isCurrent: false }],
  [{ status: ' DELIVERED' }, { canReturn: false, isCurrent: true }],
  [{}, { deliveryConfirmationStatus: 'NOT_READY', requiresDeliveryConfirmation: false }],
  [{ delivery_confirmation: { status: 'disputed' } }, { requiresDeliveryConfirmation: true, deliveryDisputed: true }],
  [
    { status: 'DELIVERED', paymentStatus: 'REFUNDED', deliveryConfirmation: { status: 'PENDING_CUSTOMER' } },
    { requiresDeliveryConfirmation: false },
  ],
])('the order %j', (order, expected) => expect(OrderSummaryModel.fromMap(order)).toMatchObject(expected))

test.each([
  ['PENDING', 'PENDING', true],
  ['CONFIRMED', 'PENDING_COD', true],
  ['CONFIRMED', 'REJECTED', true],
  ['PENDING', 'PENDING_REVIEW', false],
  ['DELIVERED', 'CAPTURED', false],
  ['REJECTED', 'CANCELLED', false],
  ['cancelled', 'UNPAID', false],
  ['DELIVERED', 'refunded', false],
  ['DELIVERED', 'PARTIALLY_REFUNDED', false],
])('an order that is %s with its payment %s needs payment: %s', (status, paymentStatus, needed) => {
  expect(needsPayment(OrderSummaryModel.fromMap({ status, paymentStatus }))).toBe(needed)
})

test.each([
  [{ journey: { progress: '130' }, progress: 5 }, 100],
  [{ journey: { progress: 72.5 }, shipment: { status: 'picked_up' } }, 72],
  [{ progress: -5 }, 0],
  [{ shipment: { status: '' }, orderStatus: 'DELIVERED' }, 0],
  [{ shipment: { id: 1 }, order_status: 'CONFIRMED' }, 35],
])('the way of %j is at %i percent', (map, progress) => {
  expect(CustomerShipmentTrackingModel.fromMap(map).progress).toBe(progress)
})

test('a shipment is read from whatever the server makes of it', () => {
  const tracking = CustomerShipmentTrackingModel.fromMap({
    shipment: {},
    address: 'x',
    fulfillment_method: 'pickup',
    actions: ['reschedule_delivery', 4],
    timeline: [
      { code: 'FAILED', latitude: '15.35', note: plainStepNote },
      'noise',
      { status: 'odd' },
      { label: '' },
      {},
    ],
  })
  expect(tracking).toMatchObject({ shipment: null, address: null, isPickup: true, canReschedule: false })
  expect(tracking.timeline.map(one => one.label)).toEqual(['فشل التسليم', 'odd', '', 'تحديث'])
  expect(tracking.timeline[0]).toMatchObject({ latitude: 15.35, longitude: null, note: '' })
})

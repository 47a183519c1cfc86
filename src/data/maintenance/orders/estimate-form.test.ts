import { expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { estimateForm, newEstimateLine, percentDoubts, typedTotals } from './estimate-form'
import { estimateInForce, MaintenanceOrder } from './maintenance-order'
import { MaintenanceOrdersRepository } from './maintenance-repository'

test.each([
  [['APPROVED', 'REJECTED'], 0],
  [['APPROVED', 'DRAFT'], 1],
  [['SUPERSEDED', 'SENT'], 1],
  [['SUPERSEDED', 'REJECTED'], 1],
  [[], undefined],
])('after estimates that are %j the next goes on from number %s', (statuses, position) => {
  const order = MaintenanceOrder.fromMap({ estimates: statuses.map((status, id) => ({ id, status })) })
  expect(estimateInForce(order)?.id).toBe(position?.toString())
})

test('an estimate goes on from the one before with all that its lines hold', async () => {
  const orders = new MaintenanceOrdersRepository((await testMarket().signIn('workshopOwner')).api)
  const part = { partSource: 'EXTERNAL_PURCHASE', sourceReference: 'ف-9', oemNumber: '90915', warrantyTerms: 'سنة' }
  const lines = [
    { ...newEstimateLine(0), description: 'فلتر', quantity: '1.5', unitPrice: '4333.33', lineType: 'PART', ...part },
  ]
  const sent = { ...estimateForm(), lines, discount: '0.05', tax: '3' }
  await orders.createEstimate(await orders.workshopOrder('506'), sent)
  const saved = estimateInForce(await orders.workshopOrder('506'))
  expect(estimateForm(saved)).toEqual(sent)
  // What was shown while it was typed is what the server has made of it.
  expect(saved).toMatchObject(typedTotals(sent))
})

test.each([
  ['10', '', ['الخصم 10 YER فقط. إن قصدت 10% فالمبلغ 1850 YER.']],
  ['١٠٠', '5', [expect.stringContaining('100%'), expect.stringContaining('5% فالمبلغ 920 YER')]],
  ['1850', '0', []],
])('of a discount of "%s" and a tax of "%s" is asked: %j', (discount, tax, doubts) => {
  const lines = [{ ...newEstimateLine(0), quantity: '2', unitPrice: '9250' }]
  expect(percentDoubts(typedTotals({ lines, discount, tax, notes: '' }))).toEqual(doubts)
})

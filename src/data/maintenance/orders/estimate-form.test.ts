import { expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { estimateForm, newEstimateLine } from './estimate-form'
import { estimateInForce, MaintenanceOrder } from './maintenance-order'
import { MaintenanceOrdersRepository } from './maintenance-repository'

test.each([
  [['APPROVED', 'REJECTED'], 0],
  [['APPROVED', 'DRAFT'], 1],
  [['SUPERSEDED', 'SENT'], 1],
  [['REJECTED'], undefined],
])('after estimates that are %j the next goes on from number %s', (statuses, position) => {
  const order = MaintenanceOrder.fromMap({ estimates: statuses.map((status, id) => ({ id, status })) })
  expect(estimateInForce(order)?.id).toBe(position?.toString())
})

test('an estimate goes on from the one before with all that its lines hold', async () => {
  const orders = new MaintenanceOrdersRepository((await testMarket().signIn('workshopOwner')).api)
  const part = { partSource: 'EXTERNAL_PURCHASE', sourceReference: 'ف-9', oemNumber: '90915', warrantyTerms: 'سنة' }
  const lines = [
    { ...newEstimateLine(0), description: 'فلتر', quantity: '1.5', unitPrice: '1000.1', lineType: 'PART', ...part },
  ]
  const sent = { ...estimateForm(), lines, discount: '0.05', tax: '3' }
  await orders.createEstimate(await orders.workshopOrder('506'), sent)
  expect(estimateForm(estimateInForce(await orders.workshopOrder('506')))).toEqual(sent)
})

import { expect, test } from 'vitest'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminStore } from '../../stores/admin-store'
import { ownerOf } from '../accounts/bank-account'
import { effectiveRate, PaymentPolicy, withOrganizationRate, withSettings } from './payment-policy'
import { PaymentPolicyRepository } from './payment-policy-repository'

const store = (id: number, type = 'MERCHANT') => ownerOf(AdminStore.fromMap({ id, publicId: `org-${id}`, type }))

test('an edit keeps what it does not name', () => {
  const stored = { commission_rates: { MERCHANT: 7.25, DRIVER: 3 }, auto_create_settlements: 'on', other: 1 }
  expect(withSettings(stored, { WORKSHOP: 9, settlementMode: 'AUTO_CREATE', discountFunding: 'SHARED' })).toMatchObject(
    {
      ...stored,
      commissionRates: { MERCHANT: 7.25, DRIVER: 3, WORKSHOP: 9, WAREHOUSE: 5 },
      autoCreateSettlements: true,
      payoutSchedule: 'THRESHOLD_OR_MANUAL',
      promotionFunding: 'SHARED',
    },
  )
})

test("a store's own rate holds, zero too; without one, that of its kind", () => {
  const policy = PaymentPolicy.fromMap({ organizationRates: { 'org-1': 0 } })
  expect([store(1), store(2), store(3, 'WAREHOUSE')].map(one => effectiveRate(policy, one))).toEqual([0, 10, 5])
})

test('a save is laid over what somebody else saved meanwhile', async () => {
  const { api, call } = await signedInAs('finance')
  const repository = new PaymentPolicyRepository(api)
  await repository.policy()
  await call('POST', '/finance/payment-policy', { commissionRates: { MERCHANT: 20 } })
  await repository.change(stored => withOrganizationRate(stored, store(12), 6))
  expect((await repository.policy()).organizationRates).toEqual({ 12: 6, 'org-12': 6, 14: 8 })
  expect(await repository.flowPreview()).toEqual({ customerPays: 1500, commission: 300, merchantNet: 1200 })
})

test.each([{ status: 403 }, { status: 200, body: { data: [] } }])(
  'a policy that was not read is not written: %j',
  async reply => {
    const { api, control } = await signedInAs('finance')
    const repository = new PaymentPolicyRepository(api)
    await control({ fail: { path: '/finance/payment-policy', method: 'GET', ...reply } })
    await expect(repository.change(stored => withSettings(stored, { MERCHANT: 1 }))).rejects.toThrow()
    api.forgetReads()
    expect((await repository.policy()).settings.MERCHANT).toBe(10)
  },
)

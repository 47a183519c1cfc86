import { expect, test } from 'vitest'
import { ApiClient } from '@/core/http/api-client'
import { TransportFailure } from '@/core/http/transport'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { CustomerRepository } from '../rewards/customer-repository'
import { AccountDeletionStatusModel, CustomerIdentityModel } from './account-models'
import { CustomerSettingsModel } from './customer-settings'
import { ProfileRepository } from './profile-repository'

/** The customer's way to a market of their own. */
async function customer() {
  const { api, local, secure } = await signedInAs('customer')
  return { api, local, profile: new ProfileRepository(api, local, secure), rewards: new CustomerRepository(api) }
}

const office = {
  label: 'المكتب',
  recipientName: 'أحمد',
  phone: '+967771000001',
  alternativePhone: '',
  cityId: 1,
  districtId: 1,
  areaId: null,
  addressLine1: 'شارع حدة',
  addressLine2: '',
  landmark: 'جولة المدينة',
  deliveryNotes: '',
  latitude: null,
  longitude: null,
  isDefault: true,
}

test('an address is saved, becomes the one default, changes and goes', async () => {
  const { profile } = await customer()
  const saved = await profile.createCustomerAddress(office)
  expect(saved).toMatchObject({ cityName: 'صنعاء', landmark: 'جولة المدينة', addressLine2: '', isDefault: true })
  const defaults = async () => (await profile.getCustomerAddresses()).filter(one => one.isDefault).map(one => one.id)
  expect(await defaults()).toEqual([saved.id])
  await profile.updateCustomerAddress(saved.id, { ...office, isDefault: false, label: 'العمل' })
  const [first] = await profile.getCustomerAddresses()
  await profile.setDefaultCustomerAddress(first?.id ?? '')
  expect(await defaults()).toEqual([first?.id])
  await profile.deleteCustomerAddress(saved.id)
  expect((await profile.getCustomerAddresses()).map(one => one.label)).not.toContain('العمل')
})

test('an address whose saving was never answered is looked for, not saved twice', async () => {
  const { api, profile } = await customer()
  const before = (await profile.getCustomerAddresses()).length
  const count = async () => (await profile.getCustomerAddresses()).length - before
  await api.post('/sandbox/control', { data: { loseReply: { path: '/locations/addresses' } } })
  expect(await profile.createCustomerAddress(office)).toMatchObject({ label: 'المكتب' })
  expect(await count()).toBe(1)
  await profile.createCustomerAddress(office)
  expect(await count()).toBe(2)
})

test('a corrected street leaves alone what was changed on another phone meanwhile', async () => {
  const { profile } = await customer()
  const { id } = await profile.createCustomerAddress(office)
  const other = (await profile.getCustomerAddresses())[0]
  await profile.updateCustomerAddress(id, { ...office, phone: '+967711000002', districtId: 2 })
  await profile.setDefaultCustomerAddress(other?.id ?? '')
  const corrected = { ...office, addressLine1: 'شارع الستين', landmark: '' }
  const saved = await profile.updateCustomerAddress(id, corrected, ['addressLine1', 'landmark'])
  expect(saved).toMatchObject({ addressLine1: 'شارع الستين', phone: '+967711000002', districtId: 2, landmark: '' })
  expect(saved.isDefault).toBe(false)
})

test('what another phone changes while an answer is missing stands', async () => {
  const market = testMarket()
  const phone = async () => {
    const { api, local, secure } = await market.signIn('customer')
    return { api, profile: new ProfileRepository(api, local, secure) }
  }
  const [own, other] = [await phone(), await phone()]
  const { id } = await own.profile.createCustomerAddress(office)
  /** Its first try is lost on the way, and the other phone saves before the second. */
  const meanwhile = async (method: string, work: () => Promise<unknown>, change: () => Promise<unknown>) => {
    await market.control({ fail: { path: '*', method, status: 504 } })
    return own.api.once(work, { waitOut: () => change().then(() => 'waited') })
  }
  const street = (addressLine1: string) => () =>
    own.profile.updateCustomerAddress(id, { ...office, addressLine1 }, ['addressLine1'])
  await meanwhile('PATCH', street('شارع الستين'), () =>
    other.profile.updateCustomerAddress(id, { ...office, phone: '+967711000002' }, ['phone']),
  )
  const stored = async () => (await other.profile.getCustomerAddresses()).find(one => one.id === id)
  expect(await stored()).toMatchObject({ addressLine1: 'شارع الستين', phone: '+967711000002' })
  const theirs = { ...office, addressLine1: 'شارع تعز' }
  const both = meanwhile('PATCH', street('شارع صخر'), () =>
    other.profile.updateCustomerAddress(id, theirs, ['addressLine1']),
  )
  await expect(both).rejects.toThrow('غيّر شخص آخر')
  expect(await stored()).toMatchObject({ addressLine1: 'شارع تعز' })
  const [ownChoice, theirChoice] = (await own.profile.getCustomerAddresses()).filter(one => one.id !== id)
  const choice = meanwhile(
    'PATCH',
    () => own.profile.setDefaultCustomerAddress(ownChoice?.id ?? '', id),
    () => other.profile.setDefaultCustomerAddress(theirChoice?.id ?? ''),
  )
  await expect(choice).rejects.toThrow(`«${theirChoice?.label}»`)
  const name = meanwhile(
    'PATCH',
    () => own.profile.saveProfileName({ displayName: 'أحمد' }),
    () => other.profile.saveProfileName({ displayName: 'أحمد سالم' }),
  )
  await expect(name).rejects.toThrow('غيّر شخص آخر')

  await meanwhile(
    'PUT',
    () => own.profile.changeCustomerSettings({ promotions: true }),
    () => other.profile.changeCustomerSettings({ smsEnabled: true }),
  )
  expect(await own.profile.getCustomerSettings()).toMatchObject({ promotions: true, smsEnabled: true })
})

test('the name and the settings are kept, on the device too', async () => {
  const { profile, local } = await customer()
  await profile.updateCustomerProfile({ displayName: ' سالم ', avatarUrl: ' ' })
  expect(await local.getProfileName()).toBe('سالم')
  expect(await profile.getCustomerProfile()).toMatchObject({ displayName: 'سالم', displayInitial: 'س' })
  await profile.updateCustomerProfile({ avatarUrl: 'https://example.com/me.png' })
  await profile.updateCustomerProfile({ avatarUrl: '' })
  expect(await profile.getCustomerProfile()).toMatchObject({ displayName: 'سالم', avatarUrl: '' })
  const settings = await profile.getCustomerSettings()
  expect(settings).toMatchObject({ orderUpdates: true, promotions: false, themeMode: 'system', quietHoursStart: null })
  await profile.changeCustomerSettings({ promotions: true, quietHoursStart: '22:00' })
  expect(await profile.getCustomerSettings()).toMatchObject({ promotions: true, quietHoursStart: '22:00' })
})

test('points become money once, also when the new balances cannot be read', async () => {
  const { api, rewards } = await customer()
  const before = await rewards.rewardsSummary()
  expect(await rewards.redeemPoints({ points: 200 })).toEqual({
    pointsBalance: before.pointsBalance - 200,
    walletBalance: before.walletBalance + 2000,
  })
  await api.post('/sandbox/control', { data: { fail: { path: '/wallet/me', status: 503 } } })
  expect(await rewards.redeemPoints({ points: 100 })).toBeNull()
  await expect(rewards.redeemPoints({ points: 100_000 })).rejects.toThrow('رصيد نقاطك لا يكفي')
  expect((await rewards.walletTransactions()).slice(0, 2)).toMatchObject([{ amount: 1000 }, { amount: 2000 }])
})

test('damaged ledgers keep one row for each entry', async () => {
  const replies: Record<string, unknown> = {
    '/wallet/me/ledger': { data: [{ amount: '1500.5' }, 7] },
    '/loyalty/me/transactions': { data: [{ points: 25.9 }, { points: '40' }, { points: 'x' }] },
  }
  const api = new ApiClient(async ({ path }) => ({ status: 200, headers: new Headers(), data: replies[path] }))
  const rewards = new CustomerRepository(api)
  expect((await rewards.walletTransactions()).map(one => one.amount)).toEqual([1500.5, 0])
  expect((await rewards.loyaltyTransactions()).map(one => one.points)).toEqual([25, 40, 0])
})

test('what the server says of an account is read as it means it', () => {
  const identity = { identity_version: '3', is_phone_verified: 1, is_email_verified: 'yes', password_enabled: 'TRUE' }
  expect(CustomerIdentityModel.fromApi(identity)).toMatchObject({
    identityVersion: 3,
    isPhoneVerified: true,
    isEmailVerified: false,
    passwordEnabled: true,
  })
  const flat = { retentionHoldActive: true, retentionHoldReasons: ['فاتورة'], status: 'pending' }
  const held = (hold?: object) => AccountDeletionStatusModel.fromApi({ ...flat, retention_hold: hold })
  expect(held()).toMatchObject({ isPending: true, graceDays: 30, retentionHoldReasons: ['فاتورة'] })
  expect(held({ active: null })).toMatchObject({ retentionHoldActive: true, retentionHoldReasons: [] })
  expect(held({ active: false }).retentionHoldActive).toBe(false)
  const settings = CustomerSettingsModel.fromApi({ settings: { sms_enabled: 'y', pushEnabled: 0, promotions: 'x' } })
  expect(settings).toMatchObject({ smsEnabled: true, pushEnabled: false, promotions: false })
})

test.each([[null], [{}], [{ success: false }]])(
  'a reply of %j does not say that a deletion was taken back',
  async body => {
    const { local, secure } = await signedInAs('customer')
    const api = new ApiClient(async ({ method }) => {
      if (method === 'POST') throw new TransportFailure('connectionError', '')
      return { status: 200, headers: new Headers(), data: body }
    })
    await expect(new ProfileRepository(api, local, secure).cancelAccountDeletion({})).rejects.toThrow()
  },
)

test('a password and a deletion are asked for with proof, and the deletion can be taken back', async () => {
  const { profile } = await customer()
  const phone = { type: 'PHONE', value: ' +967771000001 ', channel: 'SMS', operation: 'SENSITIVE_ACTION' } as const
  const code = async () => ({ otpCode: ` ${(await profile.requestIdentityVerification(phone)).dev_otp_code} ` })
  const wish = { reason: 'لم أعد أحتاجه', confirmationText: 'حذف', acknowledgeRetention: true }
  await expect(profile.requestAccountDeletion(wish)).rejects.toThrow('رمز التحقق غير صحيح')
  await profile.requestAccountDeletion({ ...wish, ...(await code()) })
  expect(await profile.getAccountDeletionStatus()).toMatchObject({ isPending: true, graceDays: 30 })
  await profile.cancelAccountDeletion(await code())
  expect((await profile.getAccountDeletionStatus()).isPending).toBe(false)

  const { version } = await profile.getPrivacyPolicy()
  await profile.acceptPrivacyPolicy(version)
  expect((await profile.getPrivacyPolicy()).accepted).toBe(true)
  await profile.changePassword({ newPassword: ' طويلة بما يكفي ', currentPassword: '', ...(await code()) })
  await expect(profile.getIdentity()).rejects.toThrow('انتهت الجلسة')
})

import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminStore } from '../../stores/admin-store'
import { AdminSubscriptionsRepository } from '../../subscriptions/admin-subscriptions-repository'
import { accountBody, formOf } from './account-form'
import { type BankAccount, gatherAccounts, ownerOf } from './bank-account'
import { BankAccountsRepository } from './bank-accounts-repository'
import { paymentProviders, providerStorageName, readStoredName } from './payment-providers'

const account = (map: JsonMap) => gatherAccounts([], [map])[0] as BankAccount

test('every stored name gives its provider and governorate back', () => {
  for (const provider of paymentProviders)
    expect(readStoredName(providerStorageName(provider, ' إب '))).toMatchObject({ provider, governorate: 'إب' })
})

test.each(['بنك عدن الإسلامي', 'بنك التضامن فرع حدة'])('a corrected number leaves "%s" as it is', bankName => {
  const edited = account({ id: 1, bankName, accountNumber: '1' })
  const body = accountBody({ ...formOf(edited), number: '٠٠٧' }, edited)
  expect(body).toMatchObject({ bankName, accountNumber: '007' })
  expect(body).not.toHaveProperty('governorate')
  expect('providerKey' in body).toBe(bankName.includes('التضامن'))
})

test.each([{ iban: ' ' }, { type: 'wallet', providerKey: 'jawali' }] as const)('an IBAN is removed by %j', change => {
  const edited = account({ id: 1, bankName: 'بنك التضامن', iban: 'YE12' })
  expect(accountBody({ ...formOf(edited), ...change }, edited).iban).toBeNull()
})

test('an account that comes three times is one, as its last copy; others find their owners', () => {
  const store = ownerOf(
    AdminStore.fromMap({ id: 12, publicId: 'o', name: 'س', bankAccounts: [{ id: 1, number: 'a' }] }),
  )
  const listed = [
    { id: 2, visibleToCustomer: true },
    { id: 1, number: 'b' },
    { id: 3, organization: { id: 12 } },
    { id: 4 },
  ]
  const accounts = gatherAccounts([store], listed, { store, accounts: [{ id: 1, number: 'c' }] })
  expect(accounts.map(one => [one.number, one.owner.name, one.isPlatform])).toEqual([
    ['c', 'س', false],
    ['', 'منصة برنتوفا', true],
    ['', 'س', false],
    ['', 'مزود غير محدد', false],
  ])
})

test('who may only review reads the accounts and changes none', async () => {
  const repository = new BankAccountsRepository((await signedInAs('paymentReviewer')).api)
  const accounts = gatherAccounts([], await repository.all())
  expect(accounts).toHaveLength(5)
  for (const one of accounts) await expect(repository.edit(one, {})).rejects.toMatchObject({ statusCode: 403 })
})

test("a corrected name leaves a colleague's new number alone", async () => {
  const repository = new BankAccountsRepository((await signedInAs('finance')).api)
  const accounts = async () => gatherAccounts([], await repository.all())
  const before = await accounts()
  for (const one of before) await repository.edit(one, { number: `9${one.number}` })
  for (const one of before) await repository.edit(one, { holder: 'اسم مصحح' })
  expect(await accounts()).toMatchObject(before.map(one => ({ number: `9${one.number}`, holder: 'اسم مصحح' })))
})

test.each(['reportReader', 'placesClerk', 'paymentReviewer'] as const)(
  '%s reads where subscriptions are paid to, and moves no money',
  async who => {
    const repository = new AdminSubscriptionsRepository((await signedInAs(who)).api)
    const [account] = await repository.adminPlatformAccounts()
    const request = (await repository.adminSubscriptions()).find(one => one.isUpgradeRequest)
    if (!account || !request) throw new Error('Nothing to try it on')
    const writes = [
      repository.savePlatformAccount({ ...account, accountNumber: '1' }),
      repository.approveSubscription(request.id, ''),
      repository.saveAdminPolicy({}),
    ]
    await Promise.all(writes.map(write => expect(write).rejects.toMatchObject({ statusCode: 403 })))
  },
)

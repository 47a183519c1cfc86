import { expect, test } from 'vitest'
import { fullWeek } from '@/core/time/week-hours'
import { signedInAs, testMarket } from '@/data/sandbox.fixture'
import { isOpenNow, MerchantBranchModel } from './models/branch'
import { MerchantOrganizationModel } from './models/organization'
import { OrganizationManagementRepository } from './organizations-repository'

test('a store is read from whatever the server makes of it', () => {
  const store = MerchantOrganizationModel.fromMap({
    display_name: '',
    name: 'النور',
    phone: '1',
    is_verified: 'true',
    merchant_profile: 'none',
    bank_accounts: [],
    bank_accounts_count: 3,
    branches: [
      'noise',
      {
        publicId: 'b',
        address: ' NULL ',
        city_name: 'صنعاء',
        area_name: 'حدة',
        supports_pickup: 0,
        _count: { listings: 4 },
      },
    ],
    verification_requests: [{ documents: 3, documents_count: 5, submitted_at: 'soon', created_at: '2026-01-01' }],
  })
  expect(store).toMatchObject({
    displayName: '',
    isVerified: false,
    merchantProfile: null,
    bankAccountsCount: 0,
    completionPercent: 20,
    branches: [{ id: 'b', branchName: 'فرع', locationLabel: 'صنعاء، حدة', supportsPickup: true, productsCount: 4 }],
    verificationRequests: [{ attachmentsCount: 5, submittedAt: null }],
  })
})

test.each([
  ['08:00', '16:00', '06T16:00', true],
  ['08:00', '16:00', '06T16:01', false],
  ['8:5', '16:00', '06T08:04', false],
  ['08:00:00', '16:00', '06T12:00', false],
  ['22:00', '02:00', '06T23:00', true],
  ['22:00', '02:00', '07T02:00', true],
  ['22:00', '02:00', '06T01:00', false],
])('open on Tuesday the 6th from %s to %s, at %s: %s', (openTime, closeTime, time, open) => {
  const branch = MerchantBranchModel.fromMap({ businessHours: [{ dayOfWeek: 2, openTime, closeTime }] })
  const now = new Date(`2026-01-${time}`)
  expect([isOpenNow(branch, now), isOpenNow({ ...branch, temporarilyClosed: true }, now)]).toEqual([open, false])
})

test('a blank field keeps what is stored, an emptied one clears it', async () => {
  const repository = new OrganizationManagementRepository((await signedInAs('merchantOwner')).api)
  const store = { organizationId: '11', displayName: ' النور ', legalName: ' ', commercialRegistration: '' }
  await repository.updateMerchantOrganization({ ...store, emptied: name => name === 'commercialRegistration' })
  await repository.updateMerchantPolicies({
    organizationId: '11',
    businessCategoryCode: '',
    averagePreparationMinutes: null,
    warrantyPolicyText: '',
    returnPolicyText: 'أسبوع',
    deliveryPolicyText: 'يومان',
    minOrderAmount: null,
    emptied: name => name === 'averagePreparationMinutes',
  })
  expect(await repository.getMerchantOrganization()).toMatchObject({
    displayName: 'النور',
    legalName: 'متجر النور لقطع الغيار',
    commercialRegistration: null,
    merchantProfile: { businessCategoryCode: 'PARTS', averagePreparationMinutes: null, warrantyPolicyText: '' },
    completionPercent: 80,
  })
})

test('a branch is saved with its place and hours, and a new head office ends the old one', async () => {
  const { api, sent } = await signedInAs('merchantOwner')
  const repository = new OrganizationManagementRepository(api)
  const branch = {
    ...(await repository.getBranch('br-112', '11')),
    organizationId: '11',
    addressLine1: ' شارع الخمسين ',
    email: '',
    phone: '',
    cityId: 1,
    latitude: 15.3,
    longitude: 44,
    isHeadOffice: true,
    businessHours: fullWeek([], { openTime: '10:00', closeTime: '20:00', closedDay: 5 }),
  }
  await repository.updateMerchantBranch('br-112', branch)
  expect(sent.slice(1)).toMatchObject([
    { path: '/organizations/11/branches/br-112', mapUrl: expect.stringMatching(/query=15\.3,44\.0$/) },
    { path: '/merchant/branches/br-112/location' },
    { items: expect.arrayContaining([{ dayOfWeek: 5, isClosed: true }]) },
  ])
  expect(await repository.getMerchantStoreLocation()).toMatchObject({ id: '112', addressLabel: 'شارع الخمسين' })

  await repository.createMerchantBranch({ ...branch, branchName: 'جديد', isHeadOffice: false })
  const { branches } = await repository.getMerchantOrganization()
  expect(branches.map(one => one.isHeadOffice)).toEqual([false, true, false, false])
  expect(branches[3]?.businessHours[0]).toMatchObject({ openTime: '10:00' })
  const moved = await repository.updateMerchantStoreLocation({ ...branch, addressLine1: 'شارع الستين' })
  expect(moved).toMatchObject({ id: '112', addressLabel: 'شارع الستين' })
  await expect(repository.updateMerchantStoreLocation({ ...branch, addressLine1: 'حدة' })).rejects.toThrow('وصفًا واضحًا')
})

test('who has no store is told so before anything else is asked', async () => {
  const { api, sent } = await signedInAs('workshopOwner')
  await expect(new OrganizationManagementRepository(api).getMerchantOrganization()).rejects.toThrow('غير مرتبط بمتجر')
  expect(sent.map(call => call.path)).toEqual(['/organizations/me'])
})

test('the server holds a branch manager to their own branch and rights', async () => {
  const { call } = await testMarket().signIn('branchManager')
  const invited = { displayName: 'هشام', phone: '770555123', branchIds: ['112'], permissions: ['merchant.orders.view'] }
  const cases: [string, string, object | undefined, number][] = [
    ['PATCH', 'branches/111/closure', { temporarilyClosed: true }, 403],
    ['PATCH', 'branches/112', { isHeadOffice: true }, 403],
    ['POST', 'employees', { ...invited, allBranches: true }, 403],
    ['POST', 'employees', { ...invited, permissions: ['merchant.settings.manage'] }, 403],
    ['PUT', 'employees/112/permissions', { permissions: [] }, 409],
    ['DELETE', 'employees/111', undefined, 404],
    ['DELETE', 'employees/113', undefined, 403],
    ['GET', 'bank-accounts', undefined, 403],
    ['POST', 'employees', invited, 201],
    ['POST', 'employees', invited, 409],
  ]
  for (const [method, path, body, status] of cases) {
    expect([path, (await call(method, `/organizations/11/${path}`, body)).status]).toEqual([path, status])
  }
})

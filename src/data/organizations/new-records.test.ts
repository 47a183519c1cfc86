import { rowsOf } from '@/core/http/reply'
import { AdminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { MerchantVerificationRepository } from '@/data/merchant/verification/verification-repository'
import { testNewRecords } from '@/data/new-records.fixture'
import { ProviderApplication } from '@/data/onboarding/provider-application'
import { ProviderOnboardingRepository } from '@/data/onboarding/provider-onboarding-repository'
import { SubscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import { OrganizationManagementRepository } from './organizations-repository'
import { branchBody } from './store-bodies'

const store = ProviderApplication.fromMap({ id: '11', organization_type: 'MERCHANT' })
const account = { bankName: 'بنك الكريمي', accountName: 'النور', accountNumber: '300123' }
const switches = { providerType: 'BANK', visibleToCustomer: true, isActive: true, isPrimary: false }
const services = { supportsPickup: true, supportsDelivery: true, supportsInstallation: false }
const week = [{ dayOfWeek: 0, openTime: '09:00', closeTime: '18:00', isClosed: false }]
const plan = {
  ...{ code: 'MINI', nameAr: 'صغيرة', targetType: 'MERCHANT', billingPeriod: 'MONTHLY', durationDays: 30 },
  ...{ status: 'ACTIVE', features: ['أي نص'], featureCodes: ['orders'], limits: { products: 10 } },
}

testNewRecords({
  'an organisation': {
    who: 'customer',
    path: '/organizations',
    add: (api, other) =>
      new ProviderOnboardingRepository(api).createOrganization('MERCHANT', {
        ...{ displayName: other ? 'النور' : 'السعيدة', legalName: 'السعيدة', primaryPhone: '770000111' },
      }),
    rows: api => new ProviderOnboardingRepository(api).getMyOrganizations(),
  },
  'a first branch': {
    who: 'merchantOwner',
    path: '/organizations/*/branches',
    add: (api, other) =>
      new ProviderOnboardingRepository(api).createBranch(store, {
        ...{ branchName: other ? 'شميلة 2' : 'شميلة', cityId: 1, districtId: 1 },
        ...{ addressLine1: 'شارع تعز', phone: '770000111' },
      }),
    rows: api => new OrganizationManagementRepository(api).branches('11'),
  },
  'a branch with its place and hours': {
    who: 'merchantOwner',
    path: '/organizations/*/branches',
    add: (api, other) =>
      new OrganizationManagementRepository(api).createBranch('11', {
        ...branchBody({
          ...{ branchName: other ? 'بيت بوس' : 'شميلة', addressLine1: 'شارع تعز', cityId: 1, email: '', phone: '' },
          ...{ ...services, supportsMobileService: false, isHeadOffice: false, businessHours: [] },
          ...{ latitude: 15.301234567, longitude: 44.2 },
        }),
        businessHours: week,
      }),
    rows: api => new OrganizationManagementRepository(api).branches('11'),
  },
  'an employee': {
    who: 'merchantOwner',
    path: '/organizations/*/employees',
    add: (api, other) =>
      new OrganizationManagementRepository(api).addEmployee('11', {
        ...{ displayName: 'هشام', phone: other ? '770555124' : '770555123', allBranches: true },
        permissions: ['merchant.products.view', 'merchant.orders.view'],
      }),
    rows: api => new OrganizationManagementRepository(api).employees('11'),
  },
  'an account for payouts': {
    who: 'merchantOwner',
    path: '/organizations/*/bank-accounts',
    add: (api, other) =>
      new ProviderOnboardingRepository(api).createBankAccount('11', {
        ...{ ...account, iban: null },
        accountName: other ? 'السعيدة' : 'النور',
      }),
    rows: async api => rowsOf(await api.get('/organizations/11/bank-accounts')),
  },
  'an account for customers': {
    who: 'merchantOwner',
    path: '/merchant/payment-accounts',
    add: (api, other) =>
      new SubscriptionsRepository(api).saveMerchantPaymentAccount({
        ...{ ...account, ...switches },
        accountNumber: other ? '300124' : '300123',
      }),
    rows: api => new SubscriptionsRepository(api).merchantPaymentAccounts(),
  },
  'an account of the platform': {
    who: 'admin',
    path: '/admin/subscriptions/accounts',
    add: (api, other) =>
      new AdminSubscriptionsRepository(api).savePlatformAccount({
        ...{ ...account, providerType: 'BANK' },
        accountName: other ? 'السعيدة' : 'النور',
      }),
    rows: api => new AdminSubscriptionsRepository(api).adminPlatformAccounts(),
  },
  'a plan': {
    who: 'admin',
    path: '/admin/subscriptions/plans',
    add: (api, other) =>
      new AdminSubscriptionsRepository(api).saveAdminPlan({
        ...{ ...plan, code: other ? 'MINI_2' : 'MINI', priceAmount: other ? 9500 : 950 },
      }),
    rows: api => new AdminSubscriptionsRepository(api).adminPlans(),
  },
  'a paper': {
    who: 'providerUnderReview',
    path: '/verification-requests/*/documents',
    async add(api, other) {
      const repository = new MerchantVerificationRepository(api)
      const requestId = (await repository.getVerification()).request?.id ?? ''
      const paper = { documentType: 'STORE_FRONT', fileName: ' a.png ', notes: '' }
      await repository.addVerificationDocument({ requestId, ...paper, fileUrl: other ? '/b' : '/a' })
    },
    rows: async api => (await new MerchantVerificationRepository(api).getVerification()).request?.documents ?? [],
  },
})

import { expect, test } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import { testMarket } from '@/data/sandbox.fixture'
import { FinanceRepository } from '../finance/finance-repository'
import { LogisticsRepository } from '../logistics/logistics-repository'
import { WalletLoyaltyRepository } from '../rewards/wallet-loyalty-repository'
import type { CouponStatus } from './coupons/admin-coupon'
import { AdminLocationsRepository } from './locations/admin-locations-repository'
import { editCityFee, editPlace } from './locations/place-writes'
import { AdminOrdersRepository } from './orders/admin-orders-repository'
import { gatherAccounts } from './payments/accounts/bank-account'
import { BankAccountsRepository } from './payments/accounts/bank-accounts-repository'
import { withSettings } from './payments/policy/payment-policy'
import { PaymentPolicyRepository } from './payments/policy/payment-policy-repository'
import { AdminProductsRepository } from './products/admin-products-repository'
import { AdminSettingsRepository } from './settings/admin-settings-repository'
import { AdminStoresRepository } from './stores/admin-stores-repository'
import { AdminSubscriptionsRepository } from './subscriptions/admin-subscriptions-repository'
import { AdminTranslationsRepository } from './translations/admin-translations-repository'
import { normalizeTranslations } from './translations/translation-entries'
import { AdminUsersRepository } from './users/admin-users-repository'
import { AdminVehicleCatalogRepository } from './vehicle-catalog/admin-vehicle-catalog-repository'
import { nodeForm, saveNode } from './vehicle-catalog/node-form'

/** A record as one person has opened it: `write` sends a value for one field, `read` gives what the server has. */
interface Opened {
  write: (api: ApiClient, value: string) => Promise<unknown>
  read: () => Promise<unknown>
}
type Open = (api: ApiClient) => Promise<Opened>

function first<Row>([row]: readonly Row[]) {
  if (row === undefined) throw new Error('There is none')
  return row
}

const edits: Record<string, [path: string, open: Open]> = {
  "a user's role": [
    '/admin/users/*',
    async api => {
      const users = () => new AdminUsersRepository(api).users()
      const user = first(await users())
      const roles: Record<string, string> = { 7: 'finance', 8: 'support', 9: 'driver' }
      return {
        write: (by, value) => new AdminUsersRepository(by).updateUser(user.id, { roles: [roles[Number(value)]] }, user),
        read: async () => {
          const now = (await users()).find(one => one.id === user.id)?.roles[0]
          return Object.keys(roles).find(value => roles[value] === now)
        },
      }
    },
  ],
  "a user's number": [
    '/admin/users/*',
    async api => {
      const users = () => new AdminUsersRepository(api).users()
      const user = first(await users())
      return {
        write: (by, value) => new AdminUsersRepository(by).updateUser(user.id, { phone: `77055512${value}` }, user),
        read: async () => (await users()).find(one => one.id === user.id)?.phone.at(-1),
      }
    },
  ],
  "a store's number": [
    '/admin/stores/*',
    async api => {
      const stores = () => new AdminStoresRepository(api).stores()
      const store = first(await stores())
      return {
        write: (by, value) =>
          new AdminStoresRepository(by).updateStore(store.id, { primaryPhone: `077055512${value}` }, store),
        read: async () => first(await stores()).phone.at(-1),
      }
    },
  ],
  "a store's name": [
    '/admin/stores/*',
    async api => {
      const stores = () => new AdminStoresRepository(api).stores()
      const store = first(await stores())
      return {
        write: (by, value) => new AdminStoresRepository(by).updateStore(store.id, { displayName: value }, store),
        read: async () => first(await stores()).name,
      }
    },
  ],
  "a product's price": [
    '/admin/products/*',
    async api => {
      const products = () => new AdminProductsRepository(api).adminProducts()
      const product = first(await products())
      return {
        write: (by, value) =>
          new AdminProductsRepository(by).updateAdminProduct(product.id, { unitPrice: Number(value) * 1e6 }, product),
        read: async () => (await products()).find(one => one.id === product.id)?.unitPrice?.toString()[0],
      }
    },
  ],
  'a setting': [
    '/admin/settings/*',
    async api => {
      const settings = () => new AdminSettingsRepository(api).settings()
      const setting = first(await settings())
      return {
        write: (by, valueText) => new AdminSettingsRepository(by).editSetting(setting, { valueText }),
        read: async () => (await settings()).find(one => one.key === setting.key)?.valueText,
      }
    },
  ],
  'an account for subscriptions': [
    '/admin/subscriptions/accounts/*',
    async api => {
      const accounts = () => new AdminSubscriptionsRepository(api).adminPlatformAccounts()
      const account = first(await accounts())
      return {
        write: (by, accountNumber) =>
          new AdminSubscriptionsRepository(by).savePlatformAccount({ ...account, accountNumber }, ['accountNumber']),
        read: async () => first(await accounts()).accountNumber,
      }
    },
  ],
  'the account that customers pay into': [
    '/admin/bank-accounts/*',
    async api => {
      const accounts = async () =>
        gatherAccounts([], await new BankAccountsRepository(api).all()).filter(one => one.isPlatform)
      const account = first(await accounts())
      return {
        write: (by, number) => new BankAccountsRepository(by).edit(account, { number }),
        read: async () => (await accounts()).find(one => one.id === account.id)?.number,
      }
    },
  ],
  'a delivery fee': [
    '/locations/admin/cities/*',
    async api => {
      const cities = () => new AdminLocationsRepository(api).cities()
      const city = first(await cities())
      return {
        write: (by, fee) => editCityFee(new AdminLocationsRepository(by), city, { fee }),
        read: async () => first(await cities()).fee,
      }
    },
  ],
  "a governorate's name": [
    '/locations/admin/states/*',
    async api => {
      const states = () => new AdminLocationsRepository(api).states()
      const state = first(await states())
      return {
        write: (by, name) => editPlace(new AdminLocationsRepository(by), 'states', state, { name }),
        read: async () => (await states()).find(one => one.id === state.id)?.name,
      }
    },
  ],
  "a car's name": [
    '/admin/vehicle-catalog/*',
    async api => {
      const makes = async () => (await new AdminVehicleCatalogRepository(api).getCatalog()).makes
      const make = first(await makes())
      return {
        write: (by, nameAr) => {
          const form = { ...nodeForm(make), nameAr }
          return saveNode(new AdminVehicleCatalogRepository(by), 'makes', form, make, { nameAr })
        },
        read: async () => (await makes()).find(one => one.id === make.id)?.nameAr,
      }
    },
  ],
  'a translation': [
    '/admin/i18n/*',
    async api => {
      const entries = async () => {
        const rows = await new AdminTranslationsRepository(api).translationCatalog()
        return normalizeTranslations(rows.map(row => row.raw))
      }
      const entry = first(await entries())
      return {
        write: (by, arabic) => new AdminTranslationsRepository(by).editEntry(entry, { arabic }),
        read: async () => (await entries()).find(one => one.key === entry.key)?.arabic,
      }
    },
  ],
  'the commission': [
    '/finance/payment-policy',
    async api => ({
      write: (by, value) =>
        new PaymentPolicyRepository(by).change(stored => withSettings(stored, { MERCHANT: Number(value) })),
      read: async () => (await new PaymentPolicyRepository(api).policy()).settings.MERCHANT,
    }),
  ],
}

async function office() {
  const market = testMarket()
  const [own, colleague] = [await market.signIn('admin'), await market.signIn('admin')]
  /** Presses over a line that loses the first answer; `meanwhile` happens before the second try. */
  const press = async (
    path: string,
    mishap: 'fail' | 'failAfterWrite',
    work: () => Promise<unknown>,
    meanwhile?: () => unknown,
  ) => {
    for (const method of ['PATCH', 'PUT', 'POST']) await market.control({ [mishap]: { path, method, status: 504 } })
    const waitOut = async () => {
      await meanwhile?.()
      return 'confirmed' as const
    }
    return own.api.once(work, { waitOut }).then(
      () => 'done',
      error => String(error.message),
    )
  }
  return { own, colleague, press }
}

test.each(Object.entries(edits))(
  "%s: a colleague's later word stands, and one's own is not taken for it",
  async (_, [path, open]) => {
    const { own, colleague, press } = await office()
    const { write, read } = await open(own.api)
    const value = async () => {
      own.api.forgetReads()
      return String(await read())
    }
    expect(await press(path, 'failAfterWrite', () => write(own.api, '7'))).toBe('done')
    expect(await value()).toBe('7')
    const later = await open(own.api)
    const lost = press(
      path,
      'fail',
      () => later.write(own.api, '8'),
      () => later.write(colleague.api, '9'),
    )
    expect(await lost).toContain('غيّر شخص آخر')
    expect(await value()).toBe('9')
  },
)

type Step = (api: ApiClient) => Promise<unknown>

/** What one person presses, and what a colleague has decided before the second try. */
const steps: Record<string, [path: string, said: string, open: (api: ApiClient) => Promise<[own: Step, other: Step]>]> =
  {
    'a store that was refused': [
      '/admin/stores/*',
      'مرفوض',
      async api => {
        const store = first(await new AdminStoresRepository(api).stores())
        return [
          by => new AdminStoresRepository(by).updateStoreStatus(store.id, 'SUSPENDED'),
          by => new AdminStoresRepository(by).updateStore(store.id, { status: 'REJECTED' }, store),
        ]
      },
    ],
    'a newcomer who was let in': [
      '/admin/users/*',
      'نشط',
      async api => {
        const { id } = first(await new AdminUsersRepository(api).users())
        const set = (status: string) => (by: ApiClient) =>
          new AdminUsersRepository(by).updateUserStatus(id, status, 'PENDING')
        return [set('BLOCKED'), set('ACTIVE')]
      },
    ],
    'a coupon that was ended': [
      '/loyalty/coupons/*',
      'منتهي',
      async api => {
        const coupon = (await new WalletLoyaltyRepository(api).adminCoupons()).find(one => one.status === 'ACTIVE')
        const set = (status: CouponStatus) => (by: ApiClient) =>
          new WalletLoyaltyRepository(by).updateCouponStatus(coupon?.id ?? 0, status, 'ACTIVE')
        return [set('PAUSED'), set('EXPIRED')]
      },
    ],
    'an order that was cancelled': [
      '/admin/orders/*',
      'ملغي',
      async api => {
        const order = (await new AdminOrdersRepository(api).orders()).find(one => one.status === 'PENDING')
        const set = (status: string) => (by: ApiClient) =>
          new AdminOrdersRepository(by).updateOrderStatus(order?.numericId ?? '', status, '', {
            status: 'PENDING',
            refunded: 0,
          })
        return [set('CONFIRMED'), set('CANCELLED')]
      },
    ],
    'a delivery that failed': [
      '/delivery/shipments/*',
      'غيّر شخص آخر حالة الشحنة',
      async api => {
        const shipments = () => new LogisticsRepository(api).getAdminShipments()
        const from = 'IN_TRANSIT'
        const id = (await shipments()).find(one => one.status === from)?.id
        const readStatus = async () => (await shipments()).find(one => one.id === id)?.status
        const set = (status: string) => (by: ApiClient) =>
          new LogisticsRepository(by).updateShipmentStatus(String(id), status, { readStatus, before: from })
        return [set('DELIVERED'), set('FAILED')]
      },
    ],
    'a refund that was refused': [
      '/finance/refunds/*',
      'رُفض هذا الطلب أثناء ذلك',
      async api => {
        const refunds = await new FinanceRepository(api).list('refunds')
        const id = refunds.find(one => one.status.startsWith('PENDING'))?.id ?? ''
        return [by => new FinanceRepository(by).approveRefund(id), by => new FinanceRepository(by).rejectRefund(id)]
      },
    ],
  }

test.each(Object.entries(steps))('%s stays so', async (_, [path, said, open]) => {
  const { own, colleague, press } = await office()
  const [step, other] = await open(own.api)
  const lost = press(
    path,
    'fail',
    () => step(own.api),
    () => other(colleague.api),
  )
  expect(await lost).toContain(said)
})

/** Each changes one field of the record that both have just read, and tells what both have now. */
const pairs: Record<string, (own: ApiClient, other: ApiClient) => Promise<unknown>> = {
  'the terms of a city': async (own, other) => {
    const [mine, theirs] = [new AdminLocationsRepository(own), new AdminLocationsRepository(other)]
    const city = first(await mine.cities())
    await editCityFee(theirs, first(await theirs.cities()), { fee: '7' })
    await editCityFee(mine, city, { maxDays: '9' })
    const { fee, maxDays } = first(await mine.cities())
    return [fee, maxDays]
  },
  'a governorate': async (own, other) => {
    const [mine, theirs] = [new AdminLocationsRepository(own), new AdminLocationsRepository(other)]
    const state = first(await mine.states())
    await editPlace(theirs, 'states', first(await theirs.states()), { code: '7' })
    await editPlace(mine, 'states', state, { nameEn: '9' })
    const { code, nameEn } = first(await mine.states())
    return [Number(code), Number(nameEn)]
  },
  'a setting': async (own, other) => {
    const [mine, theirs] = [new AdminSettingsRepository(own), new AdminSettingsRepository(other)]
    const setting = first(await mine.settings())
    await theirs.editSetting(first(await theirs.settings()), { description: '7' })
    await mine.editSetting(setting, { valueText: '9' })
    const { description, valueText } = first(await mine.settings())
    return [Number(description), Number(valueText)]
  },
  'a translation': async (own, other) => {
    const [mine, theirs] = [new AdminTranslationsRepository(own), new AdminTranslationsRepository(other)]
    const entries = async () => normalizeTranslations((await mine.translationCatalog()).map(row => row.raw))
    const entry = first(await entries())
    await theirs.translationCatalog()
    await theirs.editEntry(entry, { english: '7' })
    await mine.editEntry(entry, { arabic: '9' })
    // The incomplete ones stand first.
    const { english, arabic } = first((await entries()).filter(one => one.key === entry.key))
    return [Number(english), Number(arabic)]
  },
}

test.each(Object.entries(pairs))('of two who change %s within seconds, both words stand', async (_, edit) => {
  const { own, colleague } = await office()
  expect(await edit(own.api, colleague.api)).toEqual([7, 9])
})

test('a plan that a colleague has just approved is not refused after it', async () => {
  const { own, colleague } = await office()
  const plans = new AdminSubscriptionsRepository(own.api)
  const { id } = first(await plans.adminSubscriptions({ status: 'PENDING_REVIEW' }))
  await new AdminSubscriptionsRepository(colleague.api).approveSubscription(id, '')
  await expect(plans.rejectSubscription(id, '')).rejects.toThrow('اعتمد زميل هذا الاشتراك')
})

test('an edit that changes nothing sends nothing', async () => {
  const { own } = await office()
  const [user, store, product, place] = [
    first(await new AdminUsersRepository(own.api).users()),
    first(await new AdminStoresRepository(own.api).stores()),
    first(await new AdminProductsRepository(own.api).adminProducts()),
    first(await new AdminLocationsRepository(own.api).cities()),
  ]
  const [make] = (await new AdminVehicleCatalogRepository(own.api).getCatalog()).makes
  own.sent.length = 0
  await new AdminUsersRepository(own.api).updateUser(user.id, { phone: undefined }, user)
  expect(await new AdminStoresRepository(own.api).updateStore(store.id, { status: undefined }, store)).toBe(store)
  expect(await new AdminProductsRepository(own.api).updateAdminProduct(product.id, {}, product)).toBe(product)
  await editPlace(new AdminLocationsRepository(own.api), 'cities', place, {})
  await saveNode(new AdminVehicleCatalogRepository(own.api), 'makes', nodeForm(make), make, {})
  expect(own.sent).toEqual([])
})

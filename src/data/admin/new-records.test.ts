import type { JsonMap } from '@/core/read/read'
import { testNewRecords } from '@/data/new-records.fixture'
import { AdminLocationsRepository } from './locations/admin-locations-repository'
import { addPlace, placeForm } from './locations/place-writes'
import { AdminProductsRepository } from './products/admin-products-repository'
import { AdminStoresRepository } from './stores/admin-stores-repository'
import { AdminUsersRepository } from './users/admin-users-repository'
import { newUserPayload, userFormOf } from './users/user-form'
import { AdminVehicleCatalogRepository } from './vehicle-catalog/admin-vehicle-catalog-repository'
import { nodeForm, saveNode } from './vehicle-catalog/node-form'

const site = { cityId: 1, districtId: 1, latitude: 15.3, longitude: 44.2 }
const store = { organizationType: 'MERCHANT', displayName: 'قطع الدبعي', legalName: 'الدبعي', status: 'ACTIVE' }
const product: JsonMap = { title: 'مساحات', condition: 'NEW', status: 'ACTIVE', availableQuantity: 7, sku: '' }

testNewRecords({
  'a user': {
    who: 'admin',
    path: '/admin/users',
    add(api, other) {
      const form = { ...userFormOf(), phone: other ? '٧٧٠٥٥٥١٢٤' : '٧٧٠٥٥٥١٢٣', name: 'إبراهيم الدبعي' }
      return new AdminUsersRepository(api).createUser(newUserPayload(form))
    },
    rows: api => new AdminUsersRepository(api).users(),
  },
  'a store': {
    who: 'admin',
    path: '/admin/stores',
    async add(api, other) {
      const owner = (await new AdminUsersRepository(api).users()).find(one => one.segment === 'customers')
      const primaryPhone = other ? '770555124' : '770555123'
      const branch = { branchName: 'الفرع الرئيسي', ...site }
      const data = { ...store, ...site, ownerUserId: owner?.id, primaryPhone, branch }
      return new AdminStoresRepository(api).createStore(data)
    },
    rows: api => new AdminStoresRepository(api).stores(),
  },
  'a branch': {
    who: 'admin',
    path: '/admin/stores/*/branches',
    add: (api, other) =>
      new AdminStoresRepository(api).createStoreBranch('org-11', {
        ...{ ...site, branchName: 'شميلة', addressLine1: 'شارع تعز', supportsPickup: true },
        supportsDelivery: other,
      }),
    rows: async api => (await new AdminStoresRepository(api).stores()).find(one => one.id === 'org-11')?.branches ?? [],
  },
  'a district': {
    who: 'admin',
    path: '/locations/admin/cities/*',
    add: (api, other) =>
      addPlace(new AdminLocationsRepository(api), 'districts', [], {
        ...{ ...placeForm(), cityId: 1, name: 'الحتارش' },
        nameEn: other ? 'Al-Hatarish' : 'Hatarish',
      }),
    rows: api => new AdminLocationsRepository(api).districts(),
  },
  'a model': {
    who: 'admin',
    path: '/admin/vehicle-catalog/models',
    async add(api, other) {
      const catalog = new AdminVehicleCatalogRepository(api)
      const make = (await catalog.getCatalog()).makes[other ? 1 : 0]
      return saveNode(catalog, 'models', { ...nodeForm(undefined, make?.id), nameAr: 'سوبرا' })
    },
    rows: async api => (await new AdminVehicleCatalogRepository(api).getCatalog()).models,
  },
  'a product': {
    who: 'admin',
    path: '/admin/products',
    add: (api, other) =>
      new AdminProductsRepository(api).createAdminProduct({
        ...{ ...product, organizationId: 'org-11', nameAr: product.title },
        unitPrice: other ? 9500 : 950,
      }),
    rows: api => new AdminProductsRepository(api).adminProducts(),
  },
})

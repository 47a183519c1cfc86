import { expect, test } from 'vitest'
import { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { inStore } from '../store.fixture'
import { statusFilters, statusValues, usualFilters, visibleListings } from './listing-filters'

test.each([
  [{ status: 'ACTIVE', approvalStatus: 'PENDING_REVIEW', stock: 5 }, 'all published review low'],
  [{ status: 'ACTIVE', stock: 0 }, 'all published out'],
  [{ status: 'ARCHIVED', stock: 0 }, 'all archived'],
  [{ status: 'inactive', approvalStatus: 'REJECTED', stock: 6 }, 'all draft rejected'],
])('%j is under %s', (map, under) => {
  expect(statusValues.filter(value => statusFilters[value].passes(MerchantListingModel.fromMap(map))).join(' ')).toBe(
    under,
  )
})

test('a branch is known by either of its identifiers', () => {
  const listings = [{ id: 1, branchId: 4 }, { id: 2, branchPublicId: 'br-4' }, { id: 3 }].map(
    MerchantListingModel.fromMap,
  )
  const branches = [{ id: 'br-4', ids: ['br-4', '4'], name: 'حدة', cityId: null }]
  const idsIn = (branch: string) => visibleListings(listings, { ...usualFilters, branch }, branches).map(({ id }) => id)
  expect([idsIn('br-4'), idsIn('unassigned')]).toEqual([['1', '2'], ['3']])
})

test('a listing that cannot be archived does not stop the others, and who may only look archives none', async () => {
  const { repository } = await inStore()
  const ids = (await repository.getMyListings()).slice(0, 5).map(({ id }) => id)
  expect((await repository.archiveListings(['0', ...ids])).sort()).toEqual([...ids].sort())
  expect(await (await inStore('merchantViewer')).repository.archiveListings(ids)).toEqual([])
})

/*
 * Runs the market, listing and catalogue repositories against the `api` and `local` that `shopper`
 * supplies, and checks both what they return and what was asked of the server. Each test begins
 * with `visitor`, which saves a car and a city before it builds the repositories. All three share
 * that one `local`, so what a test changes there counts from the next call on. `asked` reads the
 * request log and `fail` orders a 503 for a path, so both depend on where they stand between the
 * calls.
 */
import { expect, test, vi } from 'vitest'
import { shopper } from '../cart/shopper.fixture'
import { ListingsRepository } from './listing/listings-repository'
import { MarketplaceRepository } from './marketplace-repository'
import { CatalogRepository } from './search/catalog-repository'

/** Somebody who looks around in a market of their own. */
async function visitor() {
  const { api, local, control } = shopper()
  await local.setSelectedVehicle({ makeId: 1, makeName: 'تويوتا', modelId: 2, modelName: 'كورولا', yearValue: 2015 })
  await local.setSelectedCityId(1)
  await local.setSelectedCity('صنعاء')
  const asked = async () => {
    const { data } = (await api.get('/sandbox/log', { forceRefresh: true })).data as {
      data: { path: string; query: object }[]
    }
    // Only the last entry is given, so `asked` belongs straight after the call it checks. With an
    // empty log it is undefined.
    return data.at(-1)
  }
  return {
    api,
    local,
    asked,
    fail: (path: string) => control({ fail: { path, status: 503 } }),
    market: new MarketplaceRepository(api, local),
    listings: new ListingsRepository(api, local),
    catalog: new CatalogRepository(api, local),
  }
}

test('the home page is made for the chosen car and place, and for guests without them', async () => {
  const { market, asked } = await visitor()
  const home = await market.getCustomerHome({ useSavedPreferences: true })
  // The log holds text, so the saved numbers are compared as strings: `yearValue` 2015 arrives as
  // `year` '2015'.
  expect(await asked()).toMatchObject({
    query: { cityId: '1', cityName: 'صنعاء', makeId: '1', modelId: '2', year: '2015' },
  })
  // No variant was saved, and `carLabel` drops empty parts, so the label goes from the model
  // straight to the year.
  expect(home.context).toMatchObject({ vehicleLabel: 'تويوتا كورولا 2015', hasVehicle: true, hasLocation: true })
  expect(home.recommendedListings[0]?.imageUrl).toMatch(/svg$/)
  expect(home.hasProviders).toBe(true)

  // The car and the city are still saved here. Without saved preferences `withContext` gets
  // nothing to lay over the reply, and the context stays the server's own.
  const { context } = await market.getCustomerHome({ useSavedPreferences: false })
  expect(await asked()).toMatchObject({ query: {} })
  expect(context).toMatchObject({ cityName: '', hasVehicle: false })
})

test('without the server the home page is the last one, under the place chosen since', async () => {
  const { market, local, fail } = await visitor()
  const load = () => market.getCustomerHome({ useSavedPreferences: true })
  await fail('/listings/customer-home')
  // Nothing has been kept yet, so the error itself must come through instead of an empty page.
  await expect(load()).rejects.toThrow()

  const { latestListings } = await load()
  // The copy was stored while the city was another one. The new name must still win, for the
  // context is put together from the device on every call.
  await local.setSelectedCity('عدن')
  await fail('/listings/customer-home')
  const copy = await load()
  expect(copy).toMatchObject({ isOffline: true, context: { cityName: 'عدن' } })
  expect(copy.latestListings).toEqual(latestListings)
})

test('a full device costs the copy, not the page; an unreadable answer does not replace the copy', async () => {
  const { api, market, local } = await visitor()
  // Storing the copy is not awaited and its rejection is swallowed, so the page must come back as
  // if nothing had happened.
  const full = vi.spyOn(local, 'setCustomerHomeCache').mockRejectedValue(new DOMException('full', 'QuotaExceededError'))
  expect(await market.getCustomerHome({ useSavedPreferences: true })).toMatchObject({ isOffline: false })
  full.mockRestore()

  await local.setCustomerHomeCache({ banners: [{ title: 'قديم' }] })
  api.forgetReads()
  // The status is 200 but `data` is a list where a map is needed. That has to count as a failure
  // and lead to the copy written above.
  vi.spyOn(api, 'get').mockResolvedValue({ status: 200, headers: new Headers(), data: { data: [] } })
  const copy = await market.getCustomerHome({ useSavedPreferences: false })
  expect(copy).toMatchObject({ isOffline: true, banners: [{ title: 'قديم', route: '/marketplace/search' }] })
})

test('a search narrows, pages on and says by what to narrow further', async () => {
  const { catalog, asked } = await visitor()
  // Each value tries a rule: `q` is trimmed, the empty `cityId` gives way to the saved city 1, and
  // `minPrice` 0 is sent although it is falsy.
  const search = { q: ' فلتر ', ignoreVehicle: true, cityId: '', minPrice: 0, maxPrice: 6000 }
  const first = await catalog.searchCatalog(search, { limit: 3 })
  // `toEqual` allows no further names, so a car parameter that slipped past `ignoreVehicle` would
  // fail here.
  expect((await asked())?.query).toEqual({
    q: 'فلتر',
    cityId: '1',
    minPrice: '0',
    maxPrice: '6000',
    inStockOnly: 'true',
    availableOnly: 'true',
    includeFacets: 'true',
    page: '1',
    limit: '3',
  })
  expect(first).toMatchObject({ total: 5, hasNextPage: true, facets: { minPrice: 2700, maxPrice: 5900 } })
  expect(first.facets.providers.map(({ count }) => count)).toEqual([3, 2])
  const second = await catalog.searchCatalog(search, { page: 2, limit: 3 })
  expect(second.hasNextPage).toBe(false)
  // Three offers on the first page and two on the second make five different ids only if the pages
  // neither overlap nor leave one out.
  expect(new Set([...first.items, ...second.items].map(({ id }) => id)).size).toBe(5)
})

test('sold-out offers show only where they were asked for', async () => {
  const { catalog } = await visitor()
  const count = async (inStockOnly: boolean) =>
    (await catalog.searchCatalog({ q: 'مساحات', inStockOnly })).items.filter(one => !one.availableQuantity).length
  // The same search is made twice, and the one sold-out offer appears only when `inStockOnly` is
  // false.
  expect([await count(true), await count(false)]).toEqual([0, 1])
})

test('offers are compared by the server, else found by a search: the own one first, then by what is paid', async () => {
  const { catalog, fail } = await visitor()
  const compare = async (listingId: string, q = 'فحمات فرامل هايلكس') =>
    (await catalog.compareOffers({ listingId, q })).map(({ id }) => id)
  // The id is trimmed and is all digits, so the server compares. Its order is kept, which is why
  // 102 may come last.
  expect(await compare(' 102 ')).toEqual(['101', '103', '102'])
  await fail('/listings/compare/*')
  // The comparison fails here, and the offers come from the search for `q` instead.
  expect(await compare('107', 'هوبات')).toEqual(['107'])
  // 'org-1' is not a number, so no comparison is asked for and the search answers directly,
  // cheapest first.
  expect(await compare('org-1', 'زيت محرك')).toEqual(['152', '149', '151'])
})

test('an offer has a page, is handed on and reported', async () => {
  const { listings } = await visitor()
  const detail = await listings.getListingDetail('107')
  expect(detail).toMatchObject({ compatibilityResult: { status: 'compatible' }, policy: { returnable: true } })
  expect(detail.imageUrls).toHaveLength(3)
  expect(await listings.shareListing('107')).toContain('/marketplace/listing/107')
  await listings.reportListing('107', 'OTHER')
  await expect(listings.getListingDetail('1')).rejects.toThrow('لم يعد متاحًا')
})

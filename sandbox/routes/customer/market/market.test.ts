import { expect, test } from 'vitest'
import { createSandbox } from '../../../app'

const sandbox = createSandbox()
async function get(path: string, world = 'main') {
  const reply = await sandbox.request(`/api/v1${path}`, { headers: { cookie: `sandbox-world=${world}` } })
  expect(reply.status).toBe(200)
  return reply.json()
}

test('listings come in pages that neither repeat nor leave out', async () => {
  const seen: number[] = []
  for (let page = 1, more = true; more; page++) {
    const { items, meta } = await get(`/listings?limit=24&page=${page}`)
    seen.push(...items.map((item: { id: number }) => item.id))
    more = meta.hasNextPage
    if (!more) expect(seen).toHaveLength(meta.total)
  }
  expect(new Set(seen).size).toBe(seen.length)
})

test.each([
  ['q=الفلاتر', /^فلتر/],
  ['q=بطاريه ٧٠', /^بطاريات سيارات$/],
  ['q=90915-yzze1', /^فلتر زيت$/],
  ['categoryId=1&maxPrice=5000', /^زيت فرامل$/],
  ['providerType=MERCHANT&hasWarranty=true&q=مساعد', /^مساعدات$/],
])('%s finds only what was meant', async (query, category) => {
  const { items } = await get(`/listings?${encodeURI(query)}`)
  expect(items.length).toBeGreaterThan(0)
  for (const item of items) expect(item.categoryName).toMatch(category)
})

test('sorting goes by what the customer pays', async () => {
  const { items } = await get('/listings?sortBy=price_asc&offersOnly=true')
  const prices = items.map((item: { salePrice: number }) => item.salePrice)
  expect(prices).toEqual([...prices].sort((one, other) => one - other))
})

test('the verdict on a part follows the car', async () => {
  const [hiluxPads] = (await get(`/listings?q=${encodeURIComponent('فحمات هايلكس')}`)).items
  const [{ makeId, modelId }] = hiluxPads.compatibilities
  const verdict = async (query: string) =>
    (await get(`/listings/${hiluxPads.id}?${query}`)).data.compatibilityResult.status
  expect(await verdict('')).toBe('NEEDS_VERIFICATION')
  expect(await verdict(`makeId=${makeId}&modelId=${modelId}&year=2018`)).toBe('COMPATIBLE')
  expect(await verdict(`makeId=${makeId}&modelId=${modelId}&year=2010`)).toBe('NOT_COMPATIBLE')
})

test('the home page has something in every section, and every picture can be drawn', async () => {
  const { data } = await get('/listings/customer-home')
  for (const section of ['recommendedListings', 'latestListings', 'popularListings', 'featuredOffers', 'categories'])
    expect([section, data[section].length > 3]).toEqual([section, true])
  const { items } = await get('/listings?limit=100')
  const details = await Promise.all(items.map(({ id }: { id: number }) => get(`/listings/${id}`)))
  const icons = data.categories.flatMap((one: Category) => [one, ...one.children]).map((one: Category) => one.iconUrl)
  for (const url of new Set([...icons, ...details.flatMap(detail => detail.data.imageUrls)])) {
    const picture = await sandbox.request(url)
    expect([url, picture.headers.get('content-type')]).toEqual([url, 'image/svg+xml'])
  }
})

test('a large world has 1,200 listings more', async () => {
  const usual = (await get('/listings')).meta.total
  expect((await get('/listings', 'crowd-large')).meta.total).toBe(usual + 1200)
})

test('a category counts what stands below it, except where the app adds that itself', async () => {
  const [brakes] = (await get('/catalog/categories')).data
  const { total } = (await get('/listings?categoryId=1&inStockOnly=true')).meta
  const below = brakes.children.reduce((sum: number, child: Category) => sum + child.listingCount, 0)
  expect([brakes.listingCount + below, brakes.productCount]).toEqual([total, 4])
})

interface Category {
  listingCount: number
  iconUrl: string
  children: Category[]
}

import type { Page } from '@playwright/test'
import { expect, type Market, people, signInAs, test } from '../market'

// A page that stayed open says what a page opened anew says: people transfer money by it, while others go on.

type Others = Pick<Market, 'api' | 'control'>

/** Who reads, where, and what others do meanwhile. */
const stories: [reader: keyof typeof people, pages: string[], others: (market: Others) => Promise<unknown>][] = [
  [
    'finance',
    ['/finance/settlements', '/finance/refunds', '/finance/review'],
    async ({ api }) => {
      await api(people.finance, 'POST /finance/settlements/5/mark-paid')
      await api(people.finance, 'POST /finance/refunds/34/mark-refunded')
    },
  ],
  [
    'customer',
    ['/marketplace/payment-result/7099', '/marketplace/listing/101'],
    ({ control }) => control({ order: { id: 7099, to: 'REJECTED' }, listing: { id: 101, price: 21_000 } }),
  ],
  [
    'storeOwner',
    ['/merchant/listings/101/details', '/merchant/inventory'],
    ({ control }) => control({ listing: { id: 101, price: 21_000, stock: 3 } }),
  ],
]

const wordsOf = (page: Page) => page.locator('main').innerText()

for (const [reader, addresses, others] of stories) {
  test(`what ${reader} reads stays true`, async ({ context, page, api, control }) => {
    await context.clock.install()
    await signInAs(page, people[reader], addresses[0])
    const open = [page]
    for (const address of addresses.slice(1)) {
      const other = await context.newPage()
      await other.goto(address)
      open.push(other)
    }
    for (const one of open) await expect(one.locator('main')).toContainText(/\d{3}/)
    const before = await Promise.all(open.map(wordsOf))
    await others({ api, control })
    await context.clock.fastForward(75_000)
    const anew = await context.newPage()
    for (const [place, address] of addresses.entries()) {
      await anew.goto(address)
      await expect.poll(() => wordsOf(anew), address).not.toBe(before[place])
      await expect.poll(async () => (await wordsOf(open[place] as Page)) === (await wordsOf(anew)), address).toBe(true)
    }
  })
}

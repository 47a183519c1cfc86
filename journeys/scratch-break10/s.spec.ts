/*
 * Photographs a customer's shop pages at three window sizes, then the checkout preview once more
 * while the address read is set to fail; nothing is asserted.
 */
import { expect, people, signInAs, test } from '../market'
test('shots', async ({ page, control }) => {
  test.setTimeout(200000)
  let n=0
  // One counter runs through all sizes: 7, 4 and 2 pictures take 00 to 12, so the last is
  // 412-13.png and overwrites none before it.
  const shot = async (path: string, w=412,h=915) => { await page.setViewportSize({width:w,height:h}); if(path) await page.goto(path); await page.waitForTimeout(1500); await page.screenshot({path:`/tmp/b10/${w}-${String(n++).padStart(2,'0')}.png`}) }
  await signInAs(page, people.customer)
  for (const p of ['/marketplace/my-orders','/marketplace/cart','/marketplace/checkout-preview','/marketplace/payment-result/7100','/marketplace/listing/101','/marketplace/search','/settings']) await shot(p)
  for (const p of ['/marketplace/my-orders','/marketplace/cart','/marketplace/checkout-preview','/marketplace/listing/101']) await shot(p,320,640)
  for (const p of ['/marketplace/my-orders','/marketplace/checkout-preview']) await shot(p,1280,800)
  await control({ fail: { path: '/locations/addresses/my', status: 500, times: 20 } })
  await shot('/marketplace/checkout-preview')
})

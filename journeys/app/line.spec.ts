import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

const server = '**/api/v1/**'

for (const [person, address, list, role, name] of [
  [people.storeOwner, '/merchant/orders', '/merchant/orders', 'link', /^طلب .* للعميل/],
  [people.warehouse, '/organization/branches-employees', '/employees', 'button', 'إضافة موظف'],
  // It says why in words of its own.
  [people.customer, '/marketplace/checkout-preview', '/addresses/my', 'heading', 'راجع وأكد طلبك'],
] as const) {
  test(`${address} failed for want of a line, and loads once by itself though the browser noticed nothing`, async ({
    page,
  }) => {
    await signInAs(page, person, address)
    const content = page.getByRole('main').getByRole(role, { name }).first()
    await expect(content).toBeVisible()
    await page.route(server, route => route.abort())
    await page.reload()
    const retry = button(page, 'إعادة المحاولة')
    await expect(retry).toBeVisible()
    let asked = 0
    page.on('request', request => {
      if (new URL(request.url()).pathname.endsWith(list)) asked += 1
    })
    await page.unroute(server)
    await expect(content).toBeVisible()
    await expect(retry).toHaveCount(0)
    expect(asked).toBe(1)
  })
}

test('a page loads by itself though the line went before the app had all its files', async ({ page }) => {
  const [late, lost] = ['**/assets/after-first-page-*', '**/api/v1/customer/maintenance-orders/501']
  await page.route(late, route => route.abort())
  await page.route(lost, route => route.abort())
  const tried = page.waitForRequest(late)
  await signInAs(page, people.customer, '/customer/maintenance-orders/501')
  await expect(button(page, 'إعادة المحاولة')).toBeVisible()
  await tried
  await page.waitForTimeout(3000)
  await page.unrouteAll()
  await expect(page.getByText('MO-501').first()).toBeVisible({ timeout: 25_000 })
})

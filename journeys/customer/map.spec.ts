import type { Page } from '@playwright/test'
import { expect, people, signInAs, tapMap, test } from '../market'
import { holdRequests } from '../waiting'

async function drag(page: Page, right: number, down: number) {
  const box = await page.getByRole('region', { name: 'الخريطة' }).boundingBox()
  if (!box) throw new Error('No map')
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x + right, y + down, { steps: 4 })
  await page.mouse.up()
}

test('a position is chosen on the map, and the address written by hand when the line drops', async ({
  page,
  context,
}) => {
  test.slow()
  const lookUps: string[] = []
  page.on('request', request => request.url().includes('reverse-geocode') && lookUps.push(request.url()))
  await page.goto('/register')
  await page.getByLabel('نوع الحساب').selectOption('تاجر')
  await page.getByLabel('العنوان', { exact: true }).dblclick()
  const dialog = page.getByRole('dialog')
  await expect(dialog.locator('img').first()).toBeVisible()
  await dialog.getByRole('button', { name: 'تأكيد الموقع' }).click()
  await expect(page.getByText('حدد نقطة على الخريطة وانتظر تجهيز وصف الموقع.')).toHaveCount(2)

  // Where the finger was, a new dialog takes no press for a moment.
  await expect(dialog.locator('[popover]')).toHaveCount(0)
  await drag(page, 40, -30)
  await expect(dialog).toContainText('صنعاء')
  // Looking closer chooses nothing new.
  await page.mouse.wheel(0, -200)
  await page.mouse.dblclick(200, 300)
  await dialog.getByRole('button', { name: 'تصغير الخريطة' }).click()
  await page.waitForTimeout(1000)
  expect(lookUps).toHaveLength(1)

  await context.setOffline(true)
  await drag(page, -90, 120)
  await dialog.getByLabel('العنوان').fill('جوار جامع النور')
  await dialog.getByRole('button', { name: 'تأكيد الموقع' }).dblclick()
  await expect(dialog).toHaveCount(0)
  await expect(page).toHaveURL('/register')
  await expect(page.getByLabel('العنوان', { exact: true })).toHaveText('جوار جامع النور')
  await expect(page.getByText(/query=15\.\d{7},44\.\d{7}$/)).toBeVisible()
})

test('the place is found by the device, unless the customer chooses another meanwhile', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 12.83, longitude: 45.03 })
  await signInAs(page, people.customer, '/location-selection')
  const city = page.getByLabel('المدينة')
  await city.selectOption('تعز')
  await expect(page.getByLabel('المنطقة / الحي')).toContainText('صالة')

  const release = await holdRequests(page, '**/api/v1/**')
  await page.getByRole('button', { name: 'تحديد موقعي تلقائيًا' }).click()
  await city.selectOption('صنعاء')
  release()
  await expect(page.getByLabel('المنطقة / الحي')).toContainText('السبعين')
  await page.waitForTimeout(1500)
  await expect(page).toHaveURL('/location-selection')
  await expect(page.getByLabel('المنطقة / الحي')).toContainText('السبعين')

  await page.getByRole('button', { name: 'تحديد موقعي تلقائيًا' }).click()
  await expect(page).toHaveURL('/marketplace')
  await page.goBack()
  await expect(page).not.toHaveURL('/location-selection')
})

test('the first tap saves the very point that was tapped', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/addresses?checkout=1')
  const box = await page.getByRole('region', { name: 'الخريطة', exact: true }).boundingBox()
  if (!box) throw new Error('No map')
  await tapMap(page, box.width / 2 - 120, box.height / 2 + 100)
  const save = page.getByRole('button', { name: 'حفظ العنوان' })
  await expect(save).toBeVisible()
  const [saving] = await Promise.all([
    page.waitForRequest(request => request.method() === 'POST' && request.url().endsWith('/addresses')),
    save.click(),
  ])
  // The map opens on the capital at zoom 12; 0.001 degrees are about 100 metres.
  const degreesAPixel = 360 / (256 * 2 ** 12)
  const { latitude, longitude } = saving.postDataJSON()
  expect(Math.abs(longitude - (44.191 - 120 * degreesAPixel))).toBeLessThan(0.001)
  expect(Math.abs(latitude - (15.3694 - 100 * degreesAPixel * Math.cos(15.3694 * (Math.PI / 180))))).toBeLessThan(0.001)
})

test('a search that finds only a town chooses nothing, and a point holds still while it is saved', async ({ page }) => {
  await signInAs(page, people.customer, '/customer/addresses?checkout=1')
  const search = page.getByLabel('ابحث عن عنوانك...')
  await search.fill('شارع المعلا عدن')
  await search.press('Enter')
  await expect(page.getByText('وجدنا المدينة فقط: عدن')).toBeVisible()
  await expect(page.getByRole('button', { name: 'حدد الموقع من الخريطة أولًا' })).toBeVisible()
  await tapMap(page, 120, 160)
  const save = page.getByRole('button', { name: 'حفظ العنوان' })
  await expect(save).toBeVisible()
  await expect(search).toHaveValue(/عدن/)

  // Whoever taps once more and presses at once means the second point.
  const saved = page.waitForRequest(request => request.method() === 'POST' && request.url().endsWith('/addresses'))
  const release = await holdRequests(page, '**/locations/addresses')
  await tapMap(page, 300, 300)
  await save.click()
  const { addressLine1 } = (await saved).postDataJSON()
  await expect(search).toHaveValue(addressLine1)
  await drag(page, 150, 150)
  await page.waitForTimeout(700)
  await expect(search).toHaveValue(addressLine1)
  release()
  await expect(page).toHaveURL('/marketplace/checkout-preview')
})

test('an address without a pin opens the map at its town, and one press does not move it', async ({ page, api }) => {
  const cities = await api<{ id: number; nameAr: string }[]>(people.customer, 'GET /locations/cities')
  const cityId = cities.find(one => one.nameAr === 'عدن')?.id
  const own = { label: 'بيت عدن', recipientName: 'أحمد', phone: '771000001', addressLine1: 'المعلا' }
  await api(people.customer, 'POST /locations/addresses', { ...own, cityId })
  await signInAs(page, people.customer, '/customer/addresses')
  await page.getByRole('button', { name: 'خيارات بيت عدن' }).click()
  await page.getByRole('dialog').getByText('تعديل', { exact: true }).click()
  await page.getByRole('button', { name: 'فتح الخريطة' }).click()
  const confirm = page.getByRole('button', { name: 'تأكيد الموقع' })
  await confirm.click()
  await expect(page.getByText('لم تحدد نقطة بعد').first()).toBeVisible()
  await tapMap(page, 150, 300)
  await confirm.click()
  await expect(page.getByText(/^تم تحويل الموقع تلقائيًا إلى: .*عدن/)).toBeVisible()
})

test('tiles that the server does not have are no lost connection, and are not asked for again', async ({
  page,
  control,
}) => {
  await page.clock.install()
  await control({ fail: { path: '/map/tiles/*', status: 404, times: 1000 } })
  await signInAs(page, people.customer, '/customer/addresses?checkout=1')
  await expect(page.getByText('لا تتوفر صور للخريطة في هذا المكان.')).toBeVisible()
  // A clock that jumps ends the questions that are still under way, and then the line counts as dead.
  await page.waitForLoadState('networkidle')
  const asked: string[] = []
  page.on('request', request => request.resourceType() === 'image' && asked.push(request.url()))
  await page.clock.runFor(11_000)
  await expect(page.getByText('الخريطة غير متاحة دون اتصال.')).toBeHidden()
  expect(asked.filter(url => url.includes('/tiles/'))).toEqual([])
})

import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'

const person = people.newCustomer
const confirmNow = (page: Page) => button(page, 'تأكيد الحفظ الآن')

const fillRequest = (page: Page) => page.getByLabel(/^وصف/).fill('ثلاثة أيام')

const forms = [
  {
    record: 'car',
    address: '/customer/vehicles',
    opener: (page: Page) => page.getByRole('link', { name: 'إضافة مركبة' }).first(),
    path: '/me/vehicles',
    list: '/me/vehicles',
    name: { label: 'اسم مختصر للمركبة', key: 'nickname' },
    async fillRest(page: Page) {
      await page.getByRole('button', { name: 'شركة المركبة' }).click()
      for (const name of ['تويوتا', /^كورولا$/, '2015', /1\.6/])
        await page.getByRole('dialog').getByRole('button', { name }).first().click()
      await page.getByText('تفاصيل إضافية').click()
    },
    submit: 'حفظ المركبة',
  },
  {
    record: 'address',
    address: '/customer/addresses',
    opener: (page: Page) => button(page, 'إضافة عنوان').first(),
    path: '/locations/addresses',
    list: '/locations/addresses/my',
    name: { label: 'اسم العنوان', key: 'label' },
    async fillRest(page: Page) {
      await button(page, 'فتح الخريطة').click()
      await tapMap(page, 150, 200)
      await button(page, 'تأكيد الموقع').click()
      await expect(page.getByText(/^تم تحويل الموقع تلقائيًا إلى: .*صنعاء/)).toBeVisible()
    },
    submit: 'إضافة العنوان',
  },
  {
    record: 'ticket',
    address: '/customer/support-tickets',
    opener: (page: Page) => button(page, 'إنشاء تذكرة').first(),
    path: '/support/tickets',
    list: '/support/tickets/my',
    name: { label: 'عنوان التذكرة', key: 'subject' },
    fillRest: fillRequest,
    submit: 'إنشاء تذكرة',
  },
  {
    record: 'complaint',
    address: '/customer/complaints',
    opener: (page: Page) => button(page, 'إنشاء شكوى').first(),
    path: '/support/complaints',
    list: '/support/complaints/my',
    name: { label: 'عنوان الشكوى', key: 'subject' },
    fillRest: fillRequest,
    submit: 'إنشاء شكوى',
  },
] as const

for (const { record, address, opener, path, list, name, fillRest, submit } of forms) {
  for (const answer of ['confirmed', 'dropped'] as const) {
    test(`a new ${record} that lost its answer and its page is stored once, ${answer} after the reload`, async ({
      page,
      api,
      control,
    }) => {
      async function stored() {
        const reply = await api<JsonMap[] | { addresses: JsonMap[] }>(person, `GET ${list}`)
        return (Array.isArray(reply) ? reply : reply.addresses).map(row => row[name.key]).sort()
      }
      const field = page.getByLabel(name.label, { exact: true })
      async function send(text: string) {
        await fillRest(page)
        await field.fill(text)
        await button(page, submit).last().click()
      }

      await signInAs(page, person, address)
      await opener(page).click()
      // While the list can be read, the app finds out by itself what became of it.
      await page.route(`**/api/v1${list}`, route =>
        route.request().method() === 'GET' ? route.abort() : route.fallback(),
      )
      await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
      await send('الأول')
      await expect(confirmNow(page)).toBeVisible()
      await page.unrouteAll()

      await page.goto(address)
      await opener(page).click()
      await expect(page.getByRole('dialog', { name: 'هل حُفظ ما كتبته؟' })).toBeVisible()
      if (answer === 'confirmed') {
        await confirmNow(page).click()
      } else {
        await button(page, 'تجاهل ما كتبته').click()
        await expect(field).not.toHaveValue('الأول')
        await send('الثاني')
      }
      await expect(field).toHaveCount(0)
      expect(await stored()).toEqual(answer === 'confirmed' ? ['الأول'] : ['الأول', 'الثاني'])
    })
  }
}

const edits = [
  {
    record: 'car',
    address: '/vehicles/701/edit',
    open: (page: Page) => page.getByText('تفاصيل إضافية').click(),
    path: '/me/vehicles/701',
    label: 'اسم مختصر للمركبة',
    nameIn: (reply: JsonMap) => reply.nickname,
    read: 'GET /me/vehicles/701',
  },
  {
    record: 'address',
    address: '/customer/addresses',
    async open(page: Page) {
      await button(page, 'خيارات المنزل').click()
      await button(page, 'تعديل').click()
    },
    path: '*/addresses/*',
    label: 'اسم العنوان',
    nameIn: ({ addresses }: JsonMap) => (addresses as JsonMap[])[0]?.label,
    read: 'GET /locations/addresses/my',
  },
] as const

for (const { record, address, open, path, label, nameIn, read } of edits) {
  test(`what a failing server has stored of the ${record} after all can be put back`, async ({
    page,
    api,
    control,
  }) => {
    await signInAs(page, people.customer, address)
    await open(page)
    const field = page.getByLabel(label, { exact: true })
    const before = await field.inputValue()
    const stored = async () => nameIn(await api(people.customer, read))
    await control({ failAfterWrite: { path, method: 'PATCH', status: 500, times: 2 } })
    await field.fill('سهو')
    await button(page, 'حفظ التعديلات').click()
    await expect(page.getByText(/قد تكون العملية تمت/)).toBeVisible()
    expect(await stored()).toBe('سهو')
    await field.fill(before)
    await button(page, 'حفظ التعديلات').click()
    await expect(field).toHaveCount(0)
    expect(await stored()).toBe(before)
  })
}

test('an address from the checkout’s map whose answers are lost is one, and the default', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, person, '/customer/addresses?checkout=1&returnTo=/customer/addresses')
  await tapMap(page, 150, 200)
  await control({ failAfterWrite: { path: '/locations/addresses*', status: 504, times: 2 } })
  await page.getByLabel('العنوان المختصر').fill('ABCD1234')
  await button(page, 'حفظ العنوان').click()
  await expect(page).toHaveURL('/customer/addresses')
  const { addresses } = await api<{ addresses: JsonMap[] }>(person, 'GET /locations/addresses/my')
  expect(addresses).toMatchObject([{ label: 'ABCD1234', is_default: true }])
})

import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'
import { neverAnswer } from '../waiting'

const person = people.newCustomer

async function fillAddress(page: Page) {
  await button(page, 'فتح الخريطة').click()
  await tapMap(page, 150, 200)
  await button(page, 'تأكيد الموقع').click()
  await expect(page.getByText(/^تم تحويل الموقع تلقائيًا إلى: .*صنعاء/)).toBeVisible()
}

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
    done: 'تم حفظ المركبة',
  },
  {
    record: 'address',
    address: '/customer/addresses',
    opener: (page: Page) => button(page, 'إضافة عنوان').first(),
    path: '/locations/addresses',
    list: '/locations/addresses/my',
    name: { label: 'اسم العنوان', key: 'label' },
    fillRest: fillAddress,
    submit: 'إضافة العنوان',
    done: 'تم حفظ العنوان',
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
    done: 'تم إنشاء تذكرة الدعم',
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
    done: 'تم إنشاء الشكوى',
  },
] as const

for (const { record, address, opener, path, list, name, fillRest, submit, done } of forms) {
  test(`a new ${record} whose page was lost with its answer is told as saved, and the same again is a second one`, async ({
    page,
    api,
  }) => {
    async function stored() {
      const reply = await api<JsonMap[] | { addresses: JsonMap[] }>(person, `GET ${list}`)
      return (Array.isArray(reply) ? reply : reply.addresses).map(row => row[name.key])
    }
    const field = page.getByLabel(name.label, { exact: true })
    async function send() {
      await opener(page).click()
      await fillRest(page)
      await field.fill('الأول')
      await button(page, submit).last().click()
    }

    await signInAs(page, person, address)
    const url = `**/api/v1${path}`
    const { isThere } = await neverAnswer(page, url)
    await send()
    await isThere
    await page.goto(address)
    await opener(page).click()
    await expect(page.getByText(done)).toBeVisible()
    await expect(field).toHaveCount(0)
    expect(await stored()).toEqual(['الأول'])

    await page.unroute(url)
    await send()
    await expect(field).toHaveCount(0)
    expect(await stored()).toEqual(['الأول', 'الأول'])
  })
}

test('a new address that never arrived is simply unsaved after a reload, and is made once', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, person, '/customer/addresses')
  await button(page, 'إضافة عنوان').first().click()
  await fillAddress(page)
  await control({ fail: { path: '/locations/addresses', method: 'POST', status: 504 } })
  const answer = page.waitForResponse(reply => reply.status() === 504)
  await button(page, 'إضافة العنوان').last().click()
  await answer
  await page.reload()
  await button(page, 'إضافة عنوان').first().click()
  await expect(page.getByLabel('اسم العنوان')).toBeDisabled()
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible()
  await button(page, 'إضافة العنوان').last().click()
  await expect(page.getByText('تم حفظ العنوان')).toBeVisible()
  expect((await api<{ addresses: JsonMap[] }>(person, 'GET /locations/addresses/my')).addresses).toHaveLength(1)
})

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

test('an address from the checkout’s map whose answer is lost is one, and the default', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, person, '/customer/addresses?checkout=1&returnTo=/customer/addresses')
  await tapMap(page, 150, 200)
  await control({ failAfterWrite: { path: '/locations/addresses', method: 'POST', status: 504 } })
  await page.getByLabel('العنوان المختصر').fill('ABCD1234')
  await button(page, 'حفظ العنوان').click()
  await expect(page).toHaveURL(/\/customer\/addresses\?address=/)
  const { addresses } = await api<{ addresses: JsonMap[] }>(person, 'GET /locations/addresses/my')
  expect(addresses).toMatchObject([{ label: 'ABCD1234', is_default: true }])
})

test('whoever leaves the sheet on the checkout’s map is believed: nothing turns, and nothing more is sent', async ({
  page,
  api,
}) => {
  await signInAs(page, person, '/customer/addresses?checkout=1&returnTo=/customer/addresses')
  await tapMap(page, 150, 200)
  const sent: string[] = []
  await page.route('**/locations/addresses*', route => {
    if (route.request().method() !== 'GET') sent.push(route.request().method())
    return route.abort()
  })
  const save = button(page, 'حفظ العنوان')
  await save.click()
  await button(page, 'الخروج دون انتظار').click()
  await expect(save).toBeEnabled()
  await page.unrouteAll()
  await page.waitForTimeout(4000)
  expect(sent).toEqual(['POST'])
  await save.click()
  await expect(page).toHaveURL(/\/customer\/addresses\?address=/)
  expect((await api<{ addresses: JsonMap[] }>(person, 'GET /locations/addresses/my')).addresses).toHaveLength(1)
})

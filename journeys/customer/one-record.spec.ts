import type { Page } from '@playwright/test'
import type { JsonMap } from '@/core/read/read'
import { button, messages } from '../controls'
import { expect, people, signInAs, tapMap, test } from '../market'

const person = people.newCustomer

/** While the list can be read, the app finds out by itself what became of a save. */
const cutReading = (page: Page, list: string) =>
  page.route(`**/api/v1${list}`, route => (route.request().method() === 'GET' ? route.abort() : route.fallback()))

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
    },
    submit: 'حفظ المركبة',
    failure: 'قد تكون العملية تمت',
  },
  {
    record: 'address',
    address: '/customer/addresses',
    opener: (page: Page) => page.getByRole('button', { name: 'إضافة عنوان' }).first(),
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
    failure: 'تعذر حفظ العنوان',
  },
] as const

for (const { record, address, opener, path, list, name, fillRest, submit, failure } of forms) {
  for (const sequel of ['corrected', 'corrected after a reload', 'started anew'] as const) {
    test(`a new ${record} that lost its reply and is ${sequel} is stored once, and the next is another`, async ({
      page,
      api,
      control,
    }) => {
      async function stored() {
        const reply = await api<JsonMap[] | { addresses: JsonMap[] }>(person, `GET ${list}`)
        return (Array.isArray(reply) ? reply : reply.addresses).map(row => row[name.key])
      }
      const field = page.getByLabel(name.label)
      async function send(text: string) {
        if (await field.isHidden()) await page.getByText('تفاصيل إضافية').click()
        await field.fill(text)
        await button(page, submit).click()
      }

      await signInAs(page, person, address)
      await opener(page).click()
      await fillRest(page)
      await cutReading(page, list)
      await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
      await send('الأول')
      await expect(page.getByText(failure)).toBeVisible()
      await page.unrouteAll()

      if (sequel !== 'corrected') {
        await page.goto(address)
        await opener(page).click()
        await expect(field).toHaveValue('الأول')
        await expect(page.getByText(/^ربما حُفظ/)).toBeVisible()
      }
      if (sequel === 'started anew') {
        await button(page, 'البدء من جديد').click()
        await expect(field).not.toHaveValue('الأول')
        await fillRest(page)
      }
      await send('الثاني')
      await expect(field).toHaveCount(0)
      const expected = sequel === 'started anew' ? ['الأول', 'الثاني'] : ['الثاني']
      expect(await stored()).toEqual(expected)

      await opener(page).click()
      await fillRest(page)
      await send('الثالث')
      await expect(field).toHaveCount(0)
      expect(await stored()).toEqual([...expected, 'الثالث'])
    })
  }
}

test('an address from the checkout’s map that lost its reply and is corrected is one', async ({
  page,
  api,
  control,
}) => {
  await signInAs(page, person, '/customer/addresses?checkout=1&returnTo=/customer/addresses')
  await tapMap(page, 150, 200)
  await cutReading(page, '/locations/addresses/my')
  await control({ failAfterWrite: { path: '/locations/addresses', method: 'POST', status: 504 } })
  await button(page, 'حفظ العنوان').click()
  await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()
  await page.unrouteAll()
  await page.getByLabel('العنوان المختصر').fill('ABCD1234')
  await button(page, 'حفظ العنوان').click()
  await expect(page).toHaveURL('/customer/addresses')
  expect(await api(person, 'GET /locations/addresses/my')).toMatchObject({ addresses: [{ label: 'ABCD1234' }] })
})

const requests = {
  ticket: { address: '/customer/support-tickets', path: '/support/tickets', title: 'إنشاء تذكرة' },
  complaint: { address: '/customer/complaints', path: '/support/complaints', title: 'إنشاء شكوى' },
}

async function writeRequest(page: Page, { title }: { title: string }, description: string) {
  const form = page.getByRole('dialog')
  if (await form.isHidden()) await button(page, title).click()
  await form.getByLabel(/^عنوان/).fill('الطلب تأخر')
  await form.getByLabel(/^وصف/).fill(description)
  await button(form, title).click()
}

test('a ticket corrected after a lost reply and a reload gets the correction as a message', async ({
  page,
  api,
  control,
}) => {
  const { address, path } = requests.ticket
  await signInAs(page, person, address)
  await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
  await writeRequest(page, requests.ticket, 'يومان')
  await expect(page.getByText('قد تكون العملية تمت')).toBeVisible()
  await page.goto(address)
  await writeRequest(page, requests.ticket, 'ثلاثة أيام')
  await expect(page.getByText('وصلت تذكرتك من المحاولة السابقة')).toBeVisible()
  await expect(messages(page).getByText('ثلاثة أيام')).toBeVisible()

  const tickets = await api<JsonMap[]>(person, 'GET /support/tickets/my')
  expect(tickets).toHaveLength(1)
  expect(await api(person, `GET /support/tickets/${tickets[0]?.id}`)).toMatchObject({
    messages: [{ body: 'يومان' }, { body: 'الطلب تأخر\nثلاثة أيام' }],
  })
})

test('a complaint is said to have arrived only when it has, and a second is sent knowingly', async ({
  page,
  api,
  control,
}) => {
  const { address, path } = requests.complaint
  const stored = () => api<JsonMap[]>(person, `GET /support/complaints/my`)
  await api(person, 'POST /support/complaints', { subject: 'الطلب تأخر', description: 'في الشهر الماضي' })
  await signInAs(page, person, address)
  await expect(page.getByText('الطلب تأخر')).toBeVisible()
  const failure = page.getByRole('dialog').getByRole('alert')

  await control({ fail: { path, method: 'POST', status: 503 } })
  await writeRequest(page, requests.complaint, 'يوم')
  await expect(failure).toContainText('قد تكون العملية تمت')
  await control({ failAfterWrite: { path, method: 'POST', status: 504 } })
  await writeRequest(page, requests.complaint, 'يومان')
  await expect.poll(stored).toHaveLength(2)
  await writeRequest(page, requests.complaint, 'ثلاثة أيام')
  await expect(failure).toContainText(`وصلت شكواك من المحاولة السابقة برقم ${(await stored())[0]?.complaintNumber}`)
  expect(await stored()).toHaveLength(2)

  await writeRequest(page, requests.complaint, 'ثلاثة أيام')
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await stored()).toHaveLength(3)
})

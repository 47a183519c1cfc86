import { expect, people, signInAs, test } from '../market'

interface Edit {
  who: string
  address: string
  /** What is pressed until the form is there. */
  open: string[]
  field: string
  wrong: string
  stored: `GET /${string}`
}

const workshop = { who: people.workshopOwner }
const store = { who: people.storeOwner }
const edits: Record<string, Edit> = {
  'a payment account': {
    ...store,
    address: '/merchant/payments',
    open: ['حساباتي للعملاء', 'تعديل'],
    field: 'اسم صاحب الحساب',
    wrong: 'خطأ',
    stored: 'GET /merchant/payment-accounts',
  },
  'delivery fees': {
    ...store,
    address: '/merchant/shipments',
    open: ['تعديل سعر المتر'],
    field: 'سعر المتر بالريال اليمني',
    wrong: '77',
    stored: 'GET /delivery/merchant/shipments',
  },
  'an employee': {
    ...store,
    address: '/merchant/employees',
    open: ['إدارة'],
    field: 'الحالة',
    wrong: 'SUSPENDED',
    stored: 'GET /organizations/11/employees',
  },
  'an employee role': {
    ...store,
    address: '/merchant/employees',
    open: ['إدارة'],
    field: 'الدور',
    wrong: 'driver',
    stored: 'GET /organizations/11/employees',
  },
  'a service': {
    ...workshop,
    address: '/workshop/services',
    open: ['تعديل'],
    field: 'مدة الخدمة بالدقائق',
    wrong: '999',
    stored: 'GET /workshop/services',
  },
  'a technician': {
    ...workshop,
    address: '/workshop/technicians',
    open: ['تعديل بيانات الفني'],
    field: 'المسمى الوظيفي',
    wrong: 'خطأ',
    stored: 'GET /workshop/technicians',
  },
  'a slot': {
    ...workshop,
    address: '/workshop/booking-slots',
    open: ['تعديل'],
    field: 'السعة',
    wrong: '44',
    stored: 'GET /workshop/booking-slots',
  },
  'a branch': {
    ...workshop,
    address: '/workshop/branches',
    open: ['بيانات الفرع'],
    field: 'خط العرض',
    wrong: '12',
    stored: 'GET /workshop/branches',
  },
  'a branch settings': {
    ...workshop,
    address: '/workshop/branches',
    open: ['إعدادات التشغيل'],
    field: 'الطاقة اليومية',
    wrong: '99',
    stored: 'GET /workshop/branches',
  },
  'a branch hours': {
    ...workshop,
    address: '/workshop/branches',
    open: ['المزيد', 'ساعات العمل'],
    field: 'فتح',
    wrong: '06:00',
    stored: 'GET /workshop/branches',
  },
  'a workshop employee': {
    ...workshop,
    address: '/workshop/team-permissions',
    open: ['الصلاحيات والفروع'],
    field: 'إدارة أوامر الصيانة',
    wrong: '',
    stored: 'GET /organizations/21/employees',
  },
}

for (const [name, { who, address, open, field, wrong, stored }] of Object.entries(edits))
  test(`${name} can be put back before the list has come again`, async ({ page, api, control }) => {
    test.slow()
    const before = await api(who, stored)
    await signInAs(page, who, address)
    const form = page.getByRole('dialog')
    const control1 = form.getByLabel(field).first()
    let old = ''
    for (const turn of [0, 1]) {
      for (const step of open) {
        const target = page
          .getByRole('button', { name: step, exact: true })
          .or(page.getByRole('tab', { name: step, exact: true }))
          .or(form.getByText(step, { exact: true }))
        if (name === 'delivery fees' && !turn) await page.getByText('الموصلون ورسوم التوصيل').click()
        await target.first().click()
      }
      const tag = await control1.evaluate(one => `${one.tagName} ${(one as HTMLInputElement).type}`)
      if (!turn) {
        old = await control1.inputValue()
        await control({ slow: { ms: 1500 } })
      }
      const text = turn ? old : wrong
      console.log(name, turn, tag, await control1.inputValue(), '->', text)
      if (!wrong) await control1.click()
      else if (tag.startsWith('SELECT')) await control1.selectOption(text)
      else await control1.fill(text)
      await form.getByRole('button', { name: /^حفظ/ }).click()
      await expect(form).toHaveCount(0)
    }
    await control({ slow: { ms: 0 } })
    expect(await api(who, stored)).toEqual(before)
  })

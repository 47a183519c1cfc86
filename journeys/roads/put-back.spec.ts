import { button, openTab } from '../controls'
import { expect, people, signInAs, test } from '../market'

const edits = [
  {
    record: 'a payment account',
    who: people.storeOwner,
    address: '/merchant/payments',
    tab: 'حساباتي للعملاء',
    open: 'تعديل',
    field: 'اسم صاحب الحساب',
    wrong: 'خطأ',
    stored: 'GET /merchant/payment-accounts',
  },
  {
    record: "an employee's status",
    who: people.storeOwner,
    address: '/merchant/employees',
    open: 'إدارة',
    field: 'الحالة',
    wrong: 'موقوف',
    stored: 'GET /organizations/11/employees',
  },
  {
    record: 'a technician',
    who: people.workshopOwner,
    address: '/workshop/technicians',
    open: 'تعديل بيانات الفني',
    field: 'المسمى الوظيفي',
    wrong: 'خطأ',
    stored: 'GET /workshop/technicians',
  },
] as const

for (const { record, who, address, open, field, wrong, stored, ...edit } of edits)
  test(`${record} can be put back before the saved list has come again`, async ({ page, api, control }) => {
    const before = await api(who, stored)
    await signInAs(page, who, address)
    if ('tab' in edit) await openTab(page, edit.tab)
    const form = page.getByRole('dialog')
    const box = form.getByLabel(field, { exact: true })
    await button(page, open).first().click()
    const isChoice = (await box.getAttribute('type')) === null
    const old = isChoice ? await box.locator('option:checked').innerText() : await box.inputValue()
    await control({ slow: { ms: 1500 } })
    for (const value of [wrong, old]) {
      await (isChoice ? box.selectOption(value) : box.fill(value))
      await form.getByRole('button', { name: /^حفظ/ }).click()
      await expect(form).toHaveCount(0)
      if (value === wrong) await button(page, open).first().click()
    }
    expect(await api(who, stored)).toEqual(before)
  })

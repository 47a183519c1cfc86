import { expect, people, signInAs, tapMap, test } from '../market'

test('a new customer adds a car, closed app or not, and the market changes to it', async ({ page }) => {
  await signInAs(page, people.newCustomer, '/marketplace')
  await expect(page.getByRole('heading', { name: 'اختر سيارتك لعرض قطع مطابقة' })).toBeVisible()

  await page.getByRole('link', { name: 'اختر السيارة' }).click()
  await page.getByRole('link', { name: 'إضافة مركبة' }).first().click()
  await page.getByRole('button', { name: 'شركة المركبة' }).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: 'تويوتا' }).click()
  await sheet.getByRole('button', { name: 'كورولا', exact: true }).click()
  await expect(sheet).toHaveAccessibleName('سنة الصنع')
  // Phones close the app while its owner looks for the car's papers.
  await page.reload()
  await expect(page.getByText('هذه كتابتك السابقة التي لم تُحفظ بعد.')).toBeVisible()
  await page.getByRole('button', { name: 'سنة الصنع' }).click()
  await sheet.getByRole('button', { name: '2015' }).click()
  await sheet.getByRole('button', { name: /1\.6/ }).first().click()
  await page.getByRole('button', { name: 'حفظ المركبة' }).dblclick()
  await expect(page).toHaveURL('/customer/vehicles')
  await expect(page.getByRole('button', { name: /^مركبة / })).toHaveCount(1)

  await page.goto('/marketplace')
  await expect(page.getByRole('heading', { name: 'قطع مناسبة لسيارتك' })).toBeVisible()
  await expect(page.getByRole('region', { name: 'قطع مناسبة لسيارتك' }).getByRole('heading').first()).toBeVisible()
})

test('an address is put on the map without a position of the device, and kept while the line is down', async ({
  page,
  context,
}) => {
  await signInAs(page, people.newCustomer, '/customer/addresses')
  await page.getByRole('button', { name: 'إضافة عنوان' }).first().click()
  const editor = page.getByRole('dialog', { name: 'إضافة عنوان جديد' })
  const onMap = editor.getByRole('region', { name: 'الموقع على الخريطة' })
  // Nobody has allowed the app to know where the device is.
  await onMap.getByRole('button', { name: 'تحديد موقعي تلقائيًا' }).click()
  await expect(page.getByText(/إذن الموقع/).first()).toBeVisible()
  await onMap.getByRole('button', { name: 'فتح الخريطة' }).click()
  await tapMap(page, 150, 200)
  await page.getByRole('button', { name: 'تكبير الخريطة' }).click()
  await page
    .getByRole('dialog')
    .last()
    .getByRole('button', { name: /^تأكيد/ })
    .click()
  await expect(onMap.getByRole('button', { name: 'تعديل على الخريطة' })).toBeVisible()
  await expect(editor.getByText(/^تم تحويل الموقع تلقائيًا إلى: .*صنعاء/)).toBeVisible()

  await editor.getByLabel('العنوان التفصيلي').fill('شارع هائل، جوار الصيدلية')
  await context.setOffline(true)
  await editor.getByRole('button', { name: 'إضافة العنوان' }).click()
  await expect(page.getByText(/^تعذر حفظ العنوان/)).toBeVisible()
  await expect(editor.getByLabel('العنوان التفصيلي')).toHaveValue('شارع هائل، جوار الصيدلية')
  await context.setOffline(false)
  await editor.getByRole('button', { name: 'إضافة العنوان' }).click()
  await expect(editor).toHaveCount(0)
  await expect(page.getByText('شارع هائل، جوار الصيدلية')).toHaveCount(1)
})

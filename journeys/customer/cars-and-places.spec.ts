import { button } from '../controls'
import { findDelivery } from '../driver/driving'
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

test('an address in another town leads the driver there, with the notes beside the street', async ({
  page,
  context,
  control,
  asPerson,
}) => {
  test.slow()
  await control({ selfWalking: { on: false } })
  const home = { latitude: 15.35, longitude: 44.2 }
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation(home)
  await signInAs(page, people.customer, '/customer/addresses')
  await button(page, 'إضافة عنوان').first().click()
  const editor = page.getByRole('dialog', { name: 'إضافة عنوان جديد' })
  const street = editor.getByLabel('العنوان التفصيلي')
  await expect(street).toHaveValue(/صنعاء/)

  // What the device and the map knew belongs to the customer's home.
  await editor.getByLabel('المدينة / المحافظة').selectOption('عدن')
  await expect(street).toHaveValue('')
  await expect(editor.getByLabel('تفاصيل المبنى أو الشارع')).toHaveValue('')
  await button(editor, 'فتح الخريطة').click()
  await tapMap(page, 150, 300)
  await button(page, 'تأكيد الموقع').click()
  await expect(street).toHaveValue(/عدن/)
  await editor.getByLabel('اسم العنوان').fill('بيت الجد')
  await editor.getByLabel('رقم التواصل').fill('٧٧١٠٠٠٠٠١')
  await editor.getByLabel('ملاحظات للسائق').fill('اتصل قبل الوصول')
  await editor.getByLabel('تعيين كعنوان افتراضي').check()
  await button(editor, 'إضافة العنوان').click()

  await page.getByRole('button', { name: 'خيارات بيت الجد' }).click()
  await page.getByRole('dialog').getByText('تعديل', { exact: true }).click()
  await expect(page.getByLabel('ملاحظات للسائق')).toHaveValue(/^اتصل قبل الوصول/)
  await expect(page.getByLabel('تفاصيل المبنى أو الشارع')).not.toHaveValue(/اتصل/)

  await page.goto('/marketplace/cart')
  await button(page, 'إتمام الطلب').click()
  await page.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  const chosen = page.getByRole('group', { name: 'عنوان التوصيل' })
  await expect(chosen).toContainText('بيت الجد •')
  await expect(chosen).not.toContainText('اتصل')
  await page.getByLabel('أوافق على شروط الشراء').check()
  await button(page, 'تأكيد الطلب والتوصيل').click()
  await expect(page).toHaveURL(/payment-result\/\d+$/)
  const orderId = page.url().split('/').at(-1) ?? ''

  const merchant = await asPerson(people.storeOwner, `/merchant/orders/${orderId}`)
  for (const step of ['مقبول', 'قيد التجهيز']) {
    await button(merchant, step).click()
    await expect(merchant.getByText(`تم تحديث الحالة إلى ${step}`)).toBeVisible()
  }
  await merchant
    .getByRole('button', { name: /^إسناد/ })
    .first()
    .click()
  await merchant.getByRole('radio', { name: /سالم عبدالرب/ }).check()
  await button(merchant, 'تأكيد الإسناد').click()
  await expect(merchant.getByRole('dialog')).toBeHidden()

  const driver = await asPerson(people.driver, '/driver/deliveries')
  await findDelivery(driver, orderId)
  await button(driver, 'ملاحة').click()
  const map = driver.getByRole('dialog', { name: 'موقع العميل والملاحة' })
  await expect(map).toContainText('عدن')
  await expect(map).not.toContainText(/صنعاء|اتصل/)
  await expect(map).toContainText(/12\.\d{6}, 4[45]\.\d{6}/)
})

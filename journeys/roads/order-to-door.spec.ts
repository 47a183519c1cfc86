import { button } from '../controls'
import { findDelivery, takeNextStep, withLocation } from '../driver/driving'
import { expect, people, signInAs, tapMap, test } from '../market'

test.beforeEach(({ control }) => control({ selfWalking: { on: false } }))

test('from a new address in another town to the door, with the customer watching the map', async ({
  page: customer,
  context,
  asPerson,
  api,
}) => {
  test.setTimeout(240_000)
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 15.35, longitude: 44.2 })
  await signInAs(customer, people.customer, '/customer/addresses')
  await button(customer, 'إضافة عنوان').first().click()
  const editor = customer.getByRole('dialog', { name: 'إضافة عنوان جديد' })
  const street = editor.getByLabel('العنوان التفصيلي')
  await expect(street).toHaveValue(/صنعاء/)

  // What the device and the map knew belongs to the customer's home.
  await editor.getByLabel('المدينة / المحافظة').selectOption('عدن')
  await expect(street).toHaveValue('')
  await expect(editor.getByLabel('تفاصيل المبنى أو الشارع')).toHaveValue('')
  await button(editor, 'فتح الخريطة').click()
  await tapMap(customer, 150, 300)
  await button(customer, 'تأكيد الموقع').click()
  await expect(street).toHaveValue(/عدن/)
  await editor.getByLabel('اسم العنوان').fill('بيت الجد')
  await editor.getByLabel('رقم التواصل').fill('٧٧١٠٠٠٠٠١')
  await editor.getByLabel('ملاحظات للسائق').fill('اتصل قبل الوصول')
  await editor.getByLabel('تعيين كعنوان افتراضي').check()
  await button(editor, 'إضافة العنوان').click()

  await customer.getByRole('button', { name: 'خيارات بيت الجد' }).click()
  await customer.getByRole('dialog').getByText('تعديل', { exact: true }).click()
  await expect(customer.getByLabel('ملاحظات للسائق')).toHaveValue(/^اتصل قبل الوصول/)
  await expect(customer.getByLabel('تفاصيل المبنى أو الشارع')).not.toHaveValue(/اتصل/)

  await customer.goto('/marketplace/cart')
  await button(customer, 'إتمام الطلب').click()
  await customer.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  const chosen = customer.getByRole('group', { name: 'عنوان التوصيل' })
  await expect(chosen).toContainText('بيت الجد •')
  await expect(chosen).not.toContainText('اتصل')
  await customer.getByLabel('أوافق على شروط الشراء').check()
  await button(customer, 'تأكيد الطلب والتوصيل').click()
  await expect(customer).toHaveURL(/payment-result\/\d+$/)
  const orderId = customer.url().split('/').at(-1) ?? ''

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

  const driver = await asPerson(people.driver, '/driver/deliveries', withLocation)
  await driver.clock.install()
  const card = await findDelivery(driver, orderId)
  await button(driver, 'ملاحة').click()
  const way = driver.getByRole('dialog', { name: 'موقع العميل والملاحة' })
  await expect(way).toContainText('عدن')
  await expect(way).not.toContainText(/صنعاء|اتصل/)
  await expect(way).toContainText(/12\.\d{6}, 4[45]\.\d{6}/)
  await button(way, 'إغلاق').click()

  await button(driver, 'قبول').click()
  await expect(driver.getByText('تم قبول الشحنة')).toBeVisible()
  await takeNextStep(driver, 'تم الاستلام')
  await takeNextStep(driver, 'في الطريق')

  await customer.goto(`/customer/tracking?orderId=${orderId}`)
  await button(customer, 'فتح الخريطة الحية').click()
  const map = customer.getByRole('dialog', { name: 'التتبع الحي للشحنة' })
  await expect(map).toContainText('الموصل في طريقه إلى العميل')

  const { destination } = await api<{ destination: { latitude: number; longitude: number } }>(
    people.customer,
    `GET /delivery/shipments/${50_000 + Number(orderId)}/live-tracking`,
  )
  for (const meters of [900, 100]) {
    const latitude = destination.latitude + meters / 111_195
    await driver.context().setGeolocation({ latitude, longitude: destination.longitude })
    // By then the next position is due, whenever the last one left.
    await driver.clock.fastForward(50_000)
    await expect(map).toContainText(`المتبقي إلى العميل${meters} متر`)
  }
  await expect(map).toContainText('موقع مباشر')
  await expect(map.getByRole('img', { name: /سالم عبدالرب/ })).toBeInViewport()

  await takeNextStep(driver, 'خارج للتوصيل')
  await takeNextStep(driver, 'تم التسليم')
  await button(driver, 'تم التسليم').click()
  await expect(card).toContainText('المحادثة للقراءة فقط')
  await expect(map).toContainText('تمت رحلة التوصيل')
  await expect(map.getByRole('img', { name: /سالم عبدالرب/ })).toBeHidden()

  await customer.goBack()
  await customer.getByRole('link', { name: 'فتح تفاصيل الطلب والفاتورة' }).click()
  await button(customer, 'نعم، استلمت').click()
  await button(customer, 'نعم، استلمت الطلب').click()
  await customer.getByRole('link', { name: 'تقييم الطلب' }).click()
  await customer.getByLabel('اكتب تجربتك باختصار').fill('وصل الموصل بسرعة')
  await customer.getByLabel('أؤكد أن التقييم').check()
  await button(customer, 'إرسال التقييم').click()
  await expect(customer.getByText('تم إرسال التقييم بنجاح')).toBeVisible()
  expect(await api(people.storeOwner, `GET /merchant/orders/${orderId}`)).toMatchObject({ status: 'COMPLETED' })
})

test('a delivery fails, the customer and then the store move it to another day, and another driver takes it', async ({
  page: customer,
  asPerson,
  api,
}) => {
  test.slow()
  const driver = await asPerson(people.driver, '/driver/deliveries', withLocation)
  const card = await findDelivery(driver, 7091)
  await expect(card).toContainText('في الطريق')

  const merchant = await asPerson(people.storeOwner, '/merchant/shipments')
  await merchant.getByRole('searchbox').fill('BR-7091')
  await expect(merchant.getByRole('group', { name: /^طلب BR-/ })).toHaveCount(1)
  await merchant.getByRole('group', { name: 'طلب BR-7091' }).getByRole('button', { name: 'المزيد' }).click()
  await merchant.getByRole('dialog').getByText('فشل', { exact: true }).click()
  await merchant.getByLabel('سبب فشل التسليم').fill('لم يرد المستلم')
  await button(merchant, 'تأكيد').click()
  await expect(card).toContainText('فشلت')
  await expect(card.getByRole('button', { name: 'الحالة التالية' })).toBeHidden()

  await signInAs(customer, people.customer, '/customer/tracking?orderId=7091')
  await expect(customer.getByRole('group', { name: 'سجل التتبع' })).toContainText('لم يرد المستلم')
  await expect(button(customer, 'فتح الخريطة الحية')).toBeHidden()
  await button(customer, 'إعادة جدولة').click()
  const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
  const [wished, moved] = [dayIn(3), dayIn(5)]
  await customer.getByLabel('اختر يوم التسليم الجديد').fill(wished)
  await customer.getByLabel('ملاحظة للسائق أو المتجر').fill('بعد العصر')
  await button(customer, 'حفظ').click()
  await expect(card.getByRole('button', { name: 'الحالة التالية: تم الاستلام' })).toBeVisible()
  await expect(card).toContainText(`الموعد الجديد ${wished}`)

  const parcel = merchant.getByRole('group', { name: 'طلب BR-7091' })
  await button(merchant, 'تحديث').click()
  await expect(parcel).toContainText(`الموعد الجديد ${wished}`)
  await button(parcel, 'المزيد').click()
  await merchant.getByRole('dialog').getByText('إعادة جدولة', { exact: true }).click()
  await merchant.getByLabel('موعد التسليم الجديد').fill(moved)
  await button(merchant, 'حفظ').click()
  await expect(parcel).toContainText(`الموعد الجديد ${moved} 10:00`)

  await expect(card).toContainText(`الموعد الجديد ${moved} 10:00`)
  const history = customer.getByRole('group', { name: 'سجل التتبع' })
  await expect(history).toContainText(`الموعد الجديد ${moved} 10:00`)
  await expect(history).toContainText(`الموعد الجديد ${wished}. بعد العصر`)
  await expect(customer.getByRole('group', { name: 'بيانات الشحنة' })).toContainText(`${moved} 10:00`)
  await customer.getByRole('link', { name: 'فتح تفاصيل الطلب والفاتورة' }).click()
  await expect(customer.getByRole('group', { name: 'بيانات الموصل' })).toContainText(`${moved} 10:00`)

  await api(people.storeOwner, 'POST /delivery/drivers', { fullName: 'خالد الريمي', phone: '777123456' })
  await merchant.goto('/merchant/orders/7091')
  await button(merchant, 'تغيير الموصل').click()
  await merchant.getByRole('radio', { name: /خالد الريمي/ }).check()
  await button(merchant, 'تأكيد الإسناد').click()
  await expect(merchant.getByText('الموصل: خالد الريمي')).toBeVisible()
  await expect(card).toBeHidden()
})

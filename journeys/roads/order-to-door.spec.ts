import { button } from '../controls'
import { findDelivery, takeNextStep, withLocation } from '../driver/driving'
import { expect, people, signInAs, test } from '../market'

test.beforeEach(({ control }) => control({ selfWalking: { on: false } }))

test('from the order to the door, with the customer watching the map', async ({ page: customer, asPerson, api }) => {
  test.slow()
  await signInAs(customer, people.customer, '/marketplace/cart')
  await button(customer, 'إتمام الطلب').click()
  await customer.getByRole('radio', { name: 'توصيل للعنوان' }).check()
  await expect(button(customer, 'تأكيد الطلب والتوصيل')).toBeVisible()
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
    await driver.clock.fastForward(13_000)
    const latitude = destination.latitude + meters / 111_195
    await driver.context().setGeolocation({ latitude, longitude: destination.longitude })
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

test('a delivery fails, the customer asks for another day, and the driver has it again', async ({
  page: customer,
  asPerson,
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
  await customer.getByLabel('ملاحظة للسائق أو المتجر').fill('بعد العصر')
  await button(customer, 'حفظ').click()
  await expect(card.getByRole('button', { name: 'الحالة التالية: تم الاستلام' })).toBeVisible()
})

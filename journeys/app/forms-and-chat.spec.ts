import { expect, test } from '../gallery'

test('a form keeps what was typed through wrong values, a refusal and stray ways out', async ({ page, gallery }) => {
  await page.goto(`${gallery}#forms`)
  const open = page.getByRole('button', { name: 'إضافة فرع' })
  const form = page.getByRole('dialog', { name: 'إضافة فرع' })
  const question = page.getByRole('dialog', { name: 'تجاهل التغييرات؟' })
  const name = form.getByLabel('اسم الفرع')
  const save = form.getByRole('button', { name: 'حفظ' })

  await open.click()
  await expect(form.getByLabel('المدينة').locator(':checked')).toHaveText('زبيد (موقوفة)')
  await page.mouse.click(200, 20)
  await expect(form).toBeHidden()

  await open.click()
  await save.click()
  await expect(name).toBeFocused()
  await name.fill('الرئيسي')
  await form.getByLabel('رسوم التوصيل').fill('٢٬٥٠٠')
  await save.click()
  await expect(form.getByRole('alert')).toHaveText('يوجد فرع بهذا الاسم')

  const waysOut = [() => page.mouse.click(200, 20), () => page.keyboard.press('Escape'), () => page.goBack()]
  for (const leave of waysOut) {
    await leave()
    await question.getByRole('button', { name: 'متابعة التعديل' }).click()
    await expect(question).toBeHidden()
    await expect(name).toHaveValue('الرئيسي')
  }

  await name.fill('فرع حدة')
  await save.click()
  await expect(form).toBeHidden()
  await expect(page.locator('output')).toHaveText('true')

  await open.click()
  await name.fill('فرع آخر')
  await page.goBack()
  await question.getByRole('button', { name: 'تجاهل', exact: true }).click()
  await expect(form).toBeHidden()
  await expect(page.locator('output')).toHaveText('undefined')
})

test('the composer loses no text: typed on, refused, in another conversation, reloaded', async ({ page, gallery }) => {
  await page.goto(`${gallery}#chat`)
  const field = page.getByRole('textbox')
  const send = page.getByRole('button', { name: 'إرسال' })
  const switchChat = () => page.getByRole('button', { name: 'محادثة أخرى' }).click()

  await field.fill('السلام عليكم')
  await send.dblclick()
  await page.keyboard.type('هل وصل؟')
  await expect(field).toHaveValue('هل وصل؟')
  await expect(page.getByRole('log').getByText('السلام عليكم')).toBeInViewport()

  await send.click()
  await switchChat()
  await field.fill('خطأ')
  await send.click()
  await expect(page.getByText('تعذر إرسال الرسالة: المحادثة مغلقة')).toBeVisible()
  await switchChat()
  await expect(field).toHaveValue('')

  await page.reload()
  await switchChat()
  await page.getByRole('button', { name: 'تعديل الرسالة' }).click()
  await expect(field).toHaveValue('خطأ')
})

test('a conversation follows new messages, but leaves a reader of old ones alone', async ({ page, gallery }) => {
  await page.goto(`${gallery}#chat`)
  const log = page.getByRole('log')
  const message = (number: number) => log.getByText(new RegExp(`^${number}\\. `))
  const receive = () => page.getByRole('button', { name: 'رسالة واردة' }).click()

  await receive()
  // As when the keyboard opens.
  await page.setViewportSize({ width: 412, height: 520 })
  await expect(message(1000)).toBeInViewport()
  await expect(page.getByRole('textbox')).toBeInViewport({ ratio: 1 })
  await expect(message(960)).toHaveCount(0)

  await message(963).scrollIntoViewIfNeeded()
  await expect(message(960)).toHaveCount(1)
  await receive()
  await expect(page.getByText('رسائل جديدة 1')).toBeAttached()
  await expect(message(963)).toBeInViewport()

  await page.getByRole('button', { name: 'إلى أحدث رسالة' }).click()
  await expect(message(1001)).toBeInViewport()
})

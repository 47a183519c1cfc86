import { expect, people, signInAs, test, wide } from '../market'

test('a question gives the focus back, and one lost in a reload does not stand in the way back', async ({ page }) => {
  await signInAs(page, people.customer)
  await expect(page).toHaveURL('/marketplace')
  await page.goto('/security/sessions')
  const others = page.getByRole('button', { name: 'إنهاء الجلسات الأخرى' })
  const question = page.getByRole('dialog')

  await others.press('Enter')
  await expect(question.getByRole('button', { name: 'تأكيد' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await expect(others).toBeFocused()

  await others.click()
  await expect(question).toBeVisible()
  await page.reload()
  await expect(others).toBeVisible()
  await expect(question).toBeHidden()

  await others.click()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(page).toHaveURL('/security/sessions')
  await page.goBack()
  await expect(page).toHaveURL('/marketplace')
})

test('an answer leads on, also where a question was lost in a reload', async ({ page }) => {
  await signInAs(page, people.administrator, '/admin/users')
  const menu = page.getByRole('button', { name: 'فتح القائمة' })
  await menu.click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.reload()

  await menu.click()
  await page.getByRole('dialog').locator('a[href="/admin/audit-logs"]').click()
  await expect(page.getByRole('heading', { name: 'سجلات التدقيق' })).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL('/admin/users')
})

test('a list is a table when wide: it sorts, its head stays, its actions keep the row shut, and the row opens', async ({
  page,
}) => {
  await page.setViewportSize({ ...wide.viewport, height: 600 })
  await signInAs(page, people.customer, '/marketplace/my-orders')
  const table = page.getByRole('table', { name: 'قائمة الطلبات' })
  await table.getByRole('button', { name: 'الإجمالي' }).click()
  const totals = (await table.locator('td:nth-child(5)').allInnerTexts()).map(text => Number.parseInt(text, 10))
  expect(totals.length).toBeGreaterThan(4)
  expect(totals).toEqual(totals.toSorted((one, other) => one - other))

  // At the first visit they come last, and make some rows taller.
  await page.waitForFunction(() => document.fonts.size > 0)
  const row = table.getByRole('row').last()
  const more = row.getByRole('button', { name: 'المزيد' })
  await more.click()
  // The menu says whose it is, and leaves the row in sight.
  const menu = page.getByRole('dialog', { name: `الإجراءات: ${await row.getByRole('link').first().innerText()}` })
  const [menuBox, buttonBox] = [await menu.boundingBox(), await more.boundingBox()]
  if (!menuBox || !buttonBox) throw new Error('The menu is not there')
  const gap = Math.max(menuBox.y - (buttonBox.y + buttonBox.height), buttonBox.y - (menuBox.y + menuBox.height))
  expect(Math.abs(gap)).toBeLessThan(10)
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL('/marketplace/my-orders')
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await expect(table.getByRole('columnheader', { name: 'المتجر' })).toBeInViewport()

  const address = await row.getByRole('link').first().getAttribute('href')
  await row.getByRole('cell').nth(3).click()
  await expect(page).toHaveURL(address ?? '')
})

test('a mouse, which cannot push a row of filters sideways, finds the last one too', async ({ page }) => {
  await page.setViewportSize({ width: 1024, height: 768 })
  await signInAs(page, people.workshopOwner, '/workshop/maintenance-orders')
  await expect(page.getByRole('group', { name: 'الحالة' }).getByRole('button').last()).toBeInViewport()
})

test('the work is on the first screen of a phone, and a footer takes the place of the menu', async ({ page }) => {
  await signInAs(page, people.customer, '/marketplace/my-orders')
  const menu = page.getByRole('navigation', { name: 'التنقل الرئيسي' })
  const order = await page
    .getByRole('link', { name: /^الطلب BR-/ })
    .first()
    .boundingBox()
  expect((order?.y ?? 0) + (order?.height ?? Infinity)).toBeLessThanOrEqual((await menu.boundingBox())?.y ?? 0)

  await page.setViewportSize({ width: 320, height: 640 })
  await menu.getByRole('link', { name: 'السلة' }).click()
  const more = await page.getByRole('button', { name: 'زيادة' }).first().boundingBox()
  const footer = await page.locator('[data-footer]').boundingBox()
  expect((more?.y ?? 0) + (more?.height ?? Infinity)).toBeLessThanOrEqual(footer?.y ?? 0)
  await expect(menu).toBeHidden()
})

test('the search box of the home page opens the search ready for typing, and the menu leaves its room to the keyboard', async ({
  page,
}) => {
  await signInAs(page, people.customer, '/marketplace')
  await page.getByRole('link', { name: 'ابحث باسم القطعة' }).click()
  await expect(page.getByRole('searchbox')).toBeFocused()

  const menu = page.getByRole('navigation', { name: 'التنقل الرئيسي' })
  await expect(menu).toBeVisible()
  await page.setViewportSize({ width: 360, height: 410 })
  await expect(menu).toBeHidden()
  await page.getByRole('searchbox').blur()
  await expect(menu).toBeVisible()
})

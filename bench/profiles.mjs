const phones = { merchant: '733000003', admin: '771000015' }

/** Signs in whoever the page's name begins with. */
export async function signIn(page, name, url) {
  await page.goto(new URL('/login', url).href)
  const phone = phones[name.split('-')[0]]
  if (phone) {
    await page.getByLabel('رقم الجوال').fill(phone)
    await page.getByRole('button', { name: 'تسجيل الدخول' }).click()
    await page.getByLabel('رمز التحقق').fill('1234')
    await page.getByRole('button', { name: 'تأكيد' }).click()
  } else await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.waitForURL(({ pathname }) => !['/login', '/otp'].includes(pathname))
}

/** Somebody who has been here before, for the pages that are measured as a guest or a signed-in person sees them. */
export default async function prepare(context, { name, url }) {
  if (!/^(guest|merchant|admin)-/.test(name)) return
  const page = await context.newPage()
  await signIn(page, name, url)
  await page.waitForTimeout(1000)
  await page.close()
}

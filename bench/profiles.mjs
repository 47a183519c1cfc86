/** A guest who has been here before, for the pages that are measured as a guest sees them. */
export default async function prepare(context, { name, url }) {
  if (!name.startsWith('guest')) return
  const page = await context.newPage()
  await page.goto(new URL('/login', url).href)
  await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  await page.waitForURL('**/marketplace')
  await page.waitForTimeout(1000)
  await page.close()
}

import type { Page } from '@playwright/test'
import { expect, people, signIn, signInAs, test } from '../market'

type Who = keyof typeof people | 'guest'

async function enter(page: Page, who: Who) {
  await page.goto('/login')
  if (who === 'guest') await page.getByRole('button', { name: 'المتابعة كزائر' }).click()
  else await signIn(page, people[who])
}

const mainMenu = (page: Page) => page.getByRole('navigation', { name: 'التنقل الرئيسي' }).getByRole('link')

const storeMenu = 'لوحة التاجر، الطلبات، المنتجات، المخزون'
const supportMenu = 'عمليات الدعم، تذاكر الدعم، الشكاوى، مراجعة التقييمات'
const adminMenu = 'مركز التحكم، طلبات الاعتماد، إدارة الاشتراكات، المنتجات والطلبات'
const applicantMenu = 'حالة الاعتماد، مستندات التوثيق'
const application = '/provider-onboarding/status'

// Who, where they land, what their menu offers first, and where they end when they try a door that is not theirs.
const doors: [who: Who, home: string, menu: string, forbidden: string, end: string][] = [
  ['guest', '/marketplace', 'الرئيسية، التصنيفات، بحث، تسجيل الدخول', '/marketplace/cart', '/login'],
  ['customer', '/marketplace', 'الرئيسية، التصنيفات، طلباتي، السلة', '/admin/users', '/marketplace'],
  ['storeOwner', '/merchant/hub', storeMenu, '/admin/users', '/merchant/hub'],
  ['basicStore', '/merchant/hub', storeMenu.replace('المخزون', 'محادثات العملاء'), '/vehicles/add', '/merchant/hub'],
  ['viewer', '/merchant/hub', storeMenu, '/merchant/listings/create', '/merchant/listings'],
  ['branchManager', '/merchant/hub', storeMenu, '/merchant/finance', '/merchant/inventory'],
  [
    'workshopOwner',
    '/workshop/dashboard',
    'لوحة الورشة، خدمات الورشة، الحجوزات، مواعيد التوفر',
    '/merchant/hub',
    application,
  ],
  ['expiredWorkshop', '/workshop/dashboard', 'لوحة الورشة، الاشتراك', '/driver/chat', '/workshop/dashboard'],
  [
    'bookingClerk',
    '/workshop/dashboard',
    'لوحة الورشة، الحجوزات، مواعيد التوفر',
    '/workshop/finance',
    '/workshop/bookings',
  ],
  ['warehouse', '/warehouse/hub', 'بوابة المستودع، استيراد المنتجات، الفروع والموظفون', '/merchant/hub', application],
  ['driver', '/driver/deliveries', 'توصيلاتي، دردشات طلباتي', '/finance/review', '/driver/deliveries'],
  ['support', '/support/operations', supportMenu, '/admin/users', '/support/operations'],
  [
    'finance',
    '/finance/review',
    'المالية، طلبات الاسترداد، التسويات، المحاسبة',
    '/admin/stores',
    '/admin/control-center',
  ],
  ['administrator', '/admin/control-center', adminMenu, '/merchant/hub', '/admin/control-center'],
  ['underReview', application, applicantMenu, '/merchant/orders', application],
  ['rejected', application, applicantMenu, '/workshop/bookings', application],
]

for (const [who, home, menu, forbidden, end] of doors) {
  test(`${who}: home, menu and a closed door`, async ({ page }) => {
    await enter(page, who)
    await expect(page).toHaveURL(home)
    // The status page stands without the bottom menu.
    if (home === application) await page.getByRole('main').getByRole('link', { name: 'مستندات التوثيق' }).click()
    // A count may stand before the name.
    await expect(mainMenu(page)).toHaveText(menu.split('، ').map(name => new RegExp(`${name}$`)))
    await page.evaluate(address => history.pushState(null, '', address), forbidden)
    await expect(page).toHaveURL(({ pathname }) => pathname === end)
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  })
}

test('a store and a workshop in one account: no console, but a way to the market and out', async ({ page }) => {
  await enter(page, 'storeAndWorkshop')
  await expect(page).toHaveURL('/unauthorized')
  await page.getByRole('link', { name: 'العودة إلى الرئيسية' }).click()
  await expect(page).toHaveURL('/marketplace')
  await page.getByRole('button', { name: 'فتح القائمة' }).click()
  await expect(page.getByRole('button', { name: 'تسجيل الخروج' })).toBeVisible()
})

test('a page outside the plan is locked, and opens by itself when the office approves a better plan', async ({
  page,
  api,
}) => {
  await page.clock.install()
  await signInAs(page, people.basicStore, '/merchant/inventory')
  await expect(page.getByRole('heading', { name: 'هذه الميزة ليست ضمن باقتك' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'عرض طلب الترقية' })).toBeVisible()

  await api(people.administrator, 'POST /admin/subscriptions/sub-12-upgrade/approve', {})
  await page.clock.fastForward('00:11')
  await expect(page.getByRole('heading', { name: 'هذه الميزة ليست ضمن باقتك' })).toBeHidden()
  await expect(mainMenu(page)).toContainText(['المخزون'])
})

const sessionsShown = (page: Page) =>
  expect(page.getByRole('heading', { name: 'حماية حسابك' })).toBeVisible({ timeout: 60_000 })

test('the token expires while five requests are under way, and nobody is thrown out', async ({
  page,
  context,
  control,
}) => {
  test.slow()
  await enter(page, 'customer')
  let release = () => {}
  const expired = new Promise<void>(done => {
    release = done
  })
  await context.route('**/me/sessions', async route => {
    await expired
    await route.continue()
  })
  const tabs = [page, ...(await Promise.all([1, 2, 3, 4].map(() => context.newPage())))]
  const asked = tabs.map(tab => tab.waitForRequest('**/me/sessions'))
  await Promise.all(tabs.map(tab => tab.goto('/security/sessions')))
  await Promise.all(asked)
  await control({ expireAccessTokens: {} })
  release()
  await Promise.all(tabs.map(sessionsShown))
  const log: { path: string; status: number }[] = (await (await context.request.get('/api/v1/sandbox/log')).json()).data
  expect(log.filter(call => call.path === '/me/sessions' && call.status === 401)).toHaveLength(5)
  expect(log.filter(call => call.path === '/auth/refresh')).toHaveLength(1)
})

test('a session ended from another device ends there alone', async ({ page, context, browser, baseURL }) => {
  test.slow()
  const phone = await browser.newContext()
  await phone.addCookies((await context.cookies(baseURL)).filter(cookie => cookie.name === 'sandbox-world'))
  const lost = await phone.newPage()
  await enter(lost, 'customer')
  await enter(page, 'customer')
  await page.goto('/security/sessions')
  await page.getByRole('button', { name: 'إنهاء الجلسات الأخرى' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'تأكيد' }).click()
  await expect(page.getByText('تم تحديث الجلسات بنجاح')).toBeVisible()

  await lost.goto('/security/sessions')
  await expect(lost).toHaveURL(/\/login/)
  await page.reload()
  await sessionsShown(page)
  await phone.close()
})

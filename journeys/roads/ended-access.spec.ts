import type { Page } from '@playwright/test'
import { expect, people, signInAs, test } from '../market'

const refresh = (page: Page) =>
  page
    .getByRole('button', { name: /^تحديث/ })
    .first()
    .click()

const colleagues = [
  {
    work: 'store',
    owner: people.storeOwner,
    employee: people.viewer,
    address: '/merchant/orders',
    loaded: 'BR-',
    goOn: refresh,
  },
  {
    work: 'workshop',
    owner: people.workshopOwner,
    employee: people.bookingClerk,
    address: '/workshop/bookings',
    loaded: /\d{3}/,
    goOn: refresh,
  },
  {
    work: 'warehouse',
    owner: people.warehouse,
    employee: '771000033',
    address: '/warehouse/hub',
    loaded: 'معتمد',
    goOn: (page: Page) => page.reload(),
  },
]

for (const { work, owner, employee, address, loaded, goOn } of colleagues)
  test(`an employee of a ${work} who is suspended or removed at work is told so and goes on as a customer`, async ({
    page,
    api,
  }) => {
    const [own] = await api<{ id: string; display_name: string }[]>(owner, 'GET /organizations/me')
    const me = await api(employee, 'GET /me').then(({ user }) => (user as { id: string }).id)
    const team = `/organizations/${own?.id}/employees` as const
    const member = (await api<{ id: number; user_id: string }[]>(owner, `GET ${team}`)).find(one => one.user_id === me)
    await signInAs(page, employee, address)
    await expect(page.getByRole('main')).toContainText(loaded)

    if (work === 'store') await api(owner, `DELETE ${team}/${member?.id}`)
    else await api(owner, `PATCH ${team}/${member?.id}/status`, { status: 'SUSPENDED' })
    await goOn(page)
    await expect(page.getByRole('heading', { name: `انتهى وصولك إلى ${own?.display_name}` })).toBeVisible()
    await page.getByRole('link', { name: 'المتابعة بحسابي الشخصي' }).click()
    await expect(page).toHaveURL('/marketplace')
  })

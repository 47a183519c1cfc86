/*
 * Photographs the workshop pages and the provider pages at phone and wide size, without asserting
 * anything. The workshop test keeps one signed-in page and walks it through the paths, while the
 * provider test opens a page for each pair of person and path.
 */
import { people, signInAs, test } from '../market'
const pages = ['dashboard','services','technicians','technicians/1/schedule','booking-slots','bookings','bookings/301','bookings/303','maintenance-orders','maintenance-orders/501','maintenance-orders/506','maintenance-orders/508','maintenance-orders/509','branches','team-permissions','inventory','finance','reports','warranties','reviews','notifications','chats','profile']
const provider: [string, string][] = [
  [people.customer,'/provider-onboarding/type'],[people.underReview,'/provider-onboarding/status'],[people.rejected,'/provider-onboarding/status'],[people.rejected,'/provider-onboarding/documents'],[people.rejected,'/provider-onboarding/business-hours'],[people.rejected,'/provider-onboarding/profile'],
  [people.basicStore,'/provider-onboarding/subscription'],[people.expiredWorkshop,'/provider-onboarding/subscription'],[people.storeOwner,'/provider-onboarding/subscription'],
  [people.storeOwner,'/organization/branches-employees'],[people.warehouse,'/warehouse/hub'],[people.storeOwner,'/product-imports'],['733000043','/provider-onboarding/status'],
]
for (const [size, viewport] of [['phone', { width: 412, height: 915 }], ['wide', { width: 1280, height: 800 }]] as const) {
  test(`workshop ${size}`, async ({ asPerson }) => {
    test.setTimeout(500_000)
    const page = await asPerson(people.workshopOwner, '/workshop/dashboard', { viewport })
    for (const path of pages) {
      await page.goto(`/workshop/${path}`)
      // Waits until the network has been silent for half a second; a page that never stops asking
      // would hold the loop here until the time runs out.
      await page.waitForLoadState('networkidle')
      await page.waitForTimeout(300)
      // A slash would start a folder, so technicians/1/schedule becomes
      // phone-w-technicians_1_schedule.png.
      await page.screenshot({ path: `/tmp/look/${size}-w-${path.replaceAll('/', '_')}.png` })
    }
  })
  test(`provider ${size}`, async ({ asPerson }) => {
    test.setTimeout(500_000)
    let i = 0
    for (const [who, path] of provider) {
      const page = await asPerson(who, path, { viewport })
      await page.waitForTimeout(1500)
      // The number keeps apart people who open the same path: the two that come second and third
      // both end in _provider-onboarding_status, but start with 01 and 02.
      await page.screenshot({ path: `/tmp/look/${size}-p-${String(i++).padStart(2, '0')}${path.replaceAll('/', '_')}.png` })
    }
  })
}

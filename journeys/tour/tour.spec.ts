import { setTimeout } from 'node:timers/promises'
import type { Page, Request, Route } from '@playwright/test'
import { builtPages } from '../../tools/built-pages'
import { expect, signInAs, test } from '../market'
import {
  beginsLow,
  breaksAccessibility,
  crampsText,
  hidesFailure,
  isDeafAtEdges,
  losesRows,
  losesTyping,
  overflows,
  showsFailure,
  showsRawValues,
  staysLoading,
  typeAtOnce,
} from './checks'
import { addressToVisit, visitorOf } from './stops'

// Every page, opened by the person it belongs to. `npm run tour` sets TOUR_PICTURES and makes contact sheets.

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** What the frame around every page asks for. A page is not judged by these. */
const framesOwn =
  /^\/(me|auth\/refresh|system\/translations\/.*|notifications\/unread-count|merchant\/subscription|map\/.*)$/
const apiPath = (url: string) => new URL(url).pathname.match(/^\/api\/v1(\/.*)/)?.[1]
/** The bell and the menus count in the lists that the inbox and the chat pages show; those pages are still judged. */
const isForCounts = (request: Request, path: string) =>
  path === '/notifications/my'
    ? new URL(request.url()).searchParams.get('take') === '40'
    : /^\/(me\/chats|driver\/chats|merchant\/support-tickets)$/.test(path) && !/chat/.test(request.frame().url())
const isPagesRead = (request: Request) => {
  const path = apiPath(request.url())
  return !!path && request.resourceType() === 'fetch' && !framesOwn.test(path) && !isForCounts(request, path)
}

/** As on a weak line: the page stands there first, and what it reads comes while its person types. */
async function answerLate(route: Route) {
  if (isPagesRead(route.request())) await setTimeout(700)
  await route.fallback()
}

/** Pages that only lead on, or that are whole without the server's word. */
const leadsOn = /^\/(splash|entry|provider-onboarding\/(organization|branch)|unauthorized)$/
/** Pages that open with something else to do or to read: a form, figures, one record. Their lists come after it. */
const listsComeLater =
  /:|dashboard|reports|compare|retention|compatibility-manager|product-imports|system-hardening|operations|finance\/review|payments-bank-accounts/
const standsWithoutReads = /^\/(splash|entry|register|setup-complete|unauthorized)$/

for (const { role, path } of builtPages()) {
  test(`tour: ${role} ${path}`, async ({ page, api }) => {
    const requests = watchRequests(page)
    const settle = () => staysLoading(page, () => requests.underWay.size)
    const phone = visitorOf(path)
    const address = await addressToVisit(path, list => api(phone ?? '', `GET ${list}`))
    await page.addInitScript(typeAtOnce)
    await page.route('**/api/v1/**', answerLate)
    await (phone ? signInAs(page, phone, address) : page.goto(address))

    const faults = await settle()
    faults.push(...(await losesTyping(page)), ...(await settle()))
    await page.unroute('**/api/v1/**', answerLate)
    const shown = new URL(page.url()).pathname
    if (!leadsOn.test(path) && shown !== address.split('?')[0]) faults.push(`the person is led away to ${shown}`)
    faults.push(...(await showsFailure(page)), ...(await showsRawValues(page)), ...(await breaksAccessibility(page)))
    await takePictures(page, role, path, settle)

    await page.setViewportSize({ width: 360, height: 740 })
    if (!listsComeLater.test(path)) faults.push(...(await beginsLow(page)))
    await takePicture(page, role, path, 'small')
    faults.push(...(await walkLongList(page, settle)))
    faults.push(...(await isDeafAtEdges(page)), ...(await crampsText(page)))
    await settle()

    await page.setViewportSize({ width: 320, height: 640 })
    faults.push(...(await overflows(page, 'at 320 px')))
    await page.setViewportSize({ width: 412, height: 915 })
    await page.evaluate(() => document.documentElement.style.setProperty('font-size', '200%'))
    faults.push(...(await overflows(page, 'with text at 200 %')))

    if (requests.reads && !standsWithoutReads.test(path)) {
      await page.route('**/api/v1/**', route =>
        isPagesRead(route.request()) ? route.fulfill({ status: 500, json: {} }) : route.fallback(),
      )
      await page.reload()
      faults.push(...(await settle()), ...(await hidesFailure(page)), ...(await showsRawValues(page)))
      await takePicture(page, role, path, 'failing')
    }
    expect(faults).toEqual([])
  })
}

/** Down a list that is longer than what is drawn of it, away from its page, and back. */
async function walkLongList(page: Page, settle: () => Promise<unknown>) {
  const isLong = await page.evaluate(() => {
    const undrawn = document.querySelector('[data-rows] + *')
    return !!undrawn && undrawn.getBoundingClientRect().height > innerHeight
  })
  if (!isLong) return []
  await page.keyboard.press('End')
  const faults = await losesRows(page, 'at its end')
  const address = page.url()
  // Pressed without the mouse, for which the browser would scroll first.
  await page.locator('header a[href*=notifications]').first().dispatchEvent('click')
  await page.waitForURL(/notifications/)
  await settle()
  await page.goBack()
  await page.waitForURL(address)
  await settle()
  faults.push(...(await losesRows(page, 'after "back"')))
  return faults
}

function watchRequests(page: Page) {
  const seen = { underWay: new Set<Request>(), reads: 0 }
  page.on('request', request => {
    if (request.isNavigationRequest()) seen.underWay.clear()
    seen.underWay.add(request)
    if (isPagesRead(request)) seen.reads += 1
  })
  page.on('requestfinished', request => seen.underWay.delete(request))
  page.on('requestfailed', request => seen.underWay.delete(request))
  return seen
}

async function takePictures(page: Page, role: string, path: string, settle: () => Promise<unknown>) {
  if (!process.env.TOUR_PICTURES) return
  await takePicture(page, role, path, 'phone')
  await page.emulateMedia({ colorScheme: 'dark' })
  await takePicture(page, role, path, 'dark')
  await page.emulateMedia({ colorScheme: 'light' })
  await page.setViewportSize({ width: 1280, height: 800 })
  await settle()
  await takePicture(page, role, path, 'wide')
}

async function takePicture(page: Page, role: string, path: string, view: string) {
  const folder = process.env.TOUR_PICTURES
  const name = path.slice(1).replace(/\W+/g, '-')
  if (folder) await page.screenshot({ path: `${folder}/${role}/${view}/${name}.png`, animations: 'disabled' })
}

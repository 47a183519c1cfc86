import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

// Each check gives what it found wrong, a sentence a fault.

const waiting = '[role=status][aria-label="جاري التحميل..."], .animate-shimmer, .animate-spin, #splash:not([hidden])'

/** Waits until the page has been quiet for a moment: no spinner, and no request that has not been answered. */
export async function staysLoading(page: Page, requestsUnderWay = () => 0, patience = 20_000) {
  const end = Date.now() + patience
  for (let quiet = 0; quiet < 3; ) {
    if (Date.now() > end) return ['the page never stops loading']
    const busy = requestsUnderWay() || (await page.locator(waiting).filter({ visible: true }).count())
    quiet = busy ? 0 : quiet + 1
    await page.waitForTimeout(60)
  }
  return []
}

/** The buttons that try again, in an error state or a notice. */
const retries = (page: Page) =>
  page
    .locator('[role=alert], [role=status]')
    .getByRole('button', { name: /إعادة المحاولة|إعادة التحميل|حاول مرة أخرى|^تحديث$/ })

export async function showsFailure(page: Page) {
  return (await retries(page).count()) ? ['the page says that something could not be loaded'] : []
}

/** What only a programmer should ever see. A value that a page shows as a code on purpose stands in <code>. */
export async function showsRawValues(page: Page) {
  const codes = await page.locator('code').allInnerTexts()
  const text = codes.reduce((shown, code) => shown.replace(code, ''), await page.locator('body').innerText())
  const raw =
    /\b(NaN|undefined|null|Infinity|Invalid Date)\b|\[object \w+\]|(?<![\w@./-])[a-z]+\.[a-z0-9]+_\w+(?![\w@])/g
  return [...new Set(text.match(raw))].map(found => `"${found}" stands on the page`)
}

export async function overflows(page: Page, when: string) {
  const culprit = await page.evaluate(async () => {
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
    const root = document.documentElement
    const fits = () => root.scrollWidth <= root.clientWidth + 1
    // On a busy machine a page needs more frames to follow a new window size; a real overflow stays.
    for (let frame = 0; frame < 30 && !fits(); frame++) await new Promise(requestAnimationFrame)
    if (fits()) return null
    const { clientWidth } = root
    const isClipped = ({ parentElement: parent }: Element): boolean =>
      !!parent && parent !== document.body && (getComputedStyle(parent).overflowX !== 'visible' || isClipped(parent))
    const outside = [...document.querySelectorAll('body *')].filter(element => {
      const { left, right } = element.getBoundingClientRect()
      return (left < -1 || right > clientWidth + 1) && !isClipped(element)
    })
    return outside.at(-1)?.outerHTML.slice(0, 200) ?? ''
  })
  return culprit === null ? [] : [`the page scrolls sideways ${when}: ${culprit}`]
}

/** Whoever opens a list sees what it holds: its first row begins in the upper half of the screen. */
export async function beginsLow(page: Page) {
  const top = await page.evaluate(() => {
    const first = [...document.querySelectorAll('[data-rows] > *')].find(row => row.checkVisibility())
    return first && Math.round(first.getBoundingClientRect().top + scrollY)
  })
  const half = (page.viewportSize()?.height ?? 0) / 2
  return top && top >= half ? [`the first row begins at ${top} px, below the middle of a small phone`] : []
}

/** Of a list that reaches beyond what is drawn of it: whether it still shows rows after the person has moved. */
export async function losesRows(page: Page, when: string) {
  const showsRows = () => {
    const isRow = (y: number) => document.elementFromPoint(innerWidth / 2, y)?.closest('[data-rows] > *')
    // One of the two may fall into the gap between two cards.
    return [0.3, 0.6].every(share => isRow(innerHeight * share) || isRow(innerHeight * share + 20))
  }
  const shown = await page.waitForFunction(showsRows, undefined, { timeout: 3000 }).catch(() => null)
  return shown ? [] : [`the list is empty ${when}`]
}

/** A finger seldom meets the middle of a button: its edges are its own, not the card's or the neighbour's. */
export async function isDeafAtEdges(page: Page) {
  return page.evaluate(() => {
    const edge = 6
    const deaf = [...document.querySelectorAll('a[href], button, label, summary')].filter(control => {
      const { position, pointerEvents } = getComputedStyle(control)
      // The link of a whole card lies under what the card holds.
      const isCover = position === 'absolute' && control === control.parentElement?.firstElementChild
      if (isCover || pointerEvents === 'none' || !control.checkVisibility({ opacityProperty: true })) return false
      control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
      // A link in a sentence may be broken over two lines.
      const { left, right, top, bottom } = control.getClientRects()[0] ?? control.getBoundingClientRect()
      if (right - left < 3 * edge || bottom - top < 3 * edge) return false
      const [x, y] = [(left + right) / 2, (top + bottom) / 2]
      const points = [
        [left + edge, y],
        [right - edge, y],
        [x, top + edge],
        [x, bottom - edge],
      ] as const
      return points.some(point => {
        const taker = document.elementFromPoint(...point)
        // A message with a button of its own covers the top bar for some seconds.
        return taker && !control.contains(taker) && !taker.closest('#snack')
      })
    })
    scrollTo(0, 0)
    return [...new Set(deaf.map(control => `deaf at its edges: "${control.ariaLabel || control.textContent}"`))]
  })
}

/** Whoever types or searches sees what: with eight letters in it, a field shows them all. */
export async function crampsText(page: Page) {
  const letters = 'فحمات أم'
  // Typed and not just set, since a button to empty the field appears beside the text.
  const search = page.locator('input[type=search]:not([readonly], :disabled)').filter({ visible: true })
  for (const field of await search.all()) await field.fill(letters)
  const faults = await page.evaluate(letters => {
    const fields = document.querySelectorAll<HTMLInputElement>('input[type=text], input[type=search]')
    const cramped = [...fields].filter(field => {
      if (/numeric|decimal/.test(field.inputMode) || !field.checkVisibility()) return false
      const { value } = field
      field.value = letters
      const isCut = field.scrollWidth > field.clientWidth
      field.value = value
      return isCut
    })
    return cramped.map(field => `no room for eight letters: "${field.ariaLabel || field.labels?.[0]?.textContent}"`)
  }, letters)
  for (const field of await search.all()) await field.fill('')
  return faults
}

interface Typing {
  fields: () => Map<string, HTMLInputElement>
  typed: Map<string, { before: string; after: string; top: number }>
  stop: () => void
}
declare global {
  var typing: Typing
}

/** Runs in the page from its start: an impatient person, who writes into every field as soon as it stands there. */
export function typeAtOnce() {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (visit?.type === 'reload') return
  const topOf = (field: Element) => field.getBoundingClientRect().top + scrollY
  const fields = () => {
    const found = new Map<string, HTMLInputElement>()
    for (const field of document.querySelectorAll<HTMLInputElement>('input, textarea')) {
      const isText = field.matches('textarea, [type=text], [type=search], [type=tel], [type=email]')
      if (!isText || field.readOnly || field.disabled || !field.checkVisibility()) continue
      const name = field.ariaLabel || field.labels?.[0]?.textContent || field.placeholder
      found.set(found.has(name) ? `${name} ${found.size}` : name, field)
    }
    return found
  }
  const typed: Typing['typed'] = new Map()
  const type = () => {
    for (const [name, field] of fields()) {
      if (typed.has(name)) continue
      const before = field.value
      typed.set(name, { before, after: before, top: topOf(field) })
      field.focus({ preventScroll: true })
      if (field.type !== 'email') field.setSelectionRange(before.length, before.length)
      document.execCommand('insertText', false, '7')
      typed.set(name, { before, after: field.value, top: topOf(field) })
    }
  }
  const observer = new MutationObserver(type)
  observer.observe(document, { childList: true, subtree: true })
  globalThis.typing = { fields, typed, stop: () => observer.disconnect() }
  type()
}

/** After `typeAtOnce`: what was typed while the page loaded is still there, and its field has not moved away. */
export const losesTyping = (page: Page) =>
  page.evaluate(() => {
    const { fields, typed, stop } = globalThis.typing
    stop()
    const now = fields()
    const faults = Array.from(typed, ([name, { before, after, top }]) => {
      const field = now.get(name)
      if (field?.value !== after) return `typed while the page loads, and gone: "${name}"`
      const way = Math.round(field.getBoundingClientRect().top + scrollY - top)
      field.value = before
      field.dispatchEvent(new Event('input', { bubbles: true }))
      field.blur()
      // Further down the browser moves the page along with it.
      return top < innerHeight && Math.abs(way) > 22 ? `moves ${way} px while one types: "${name}"` : ''
    })
    return faults.filter(Boolean)
  })

export async function breaksAccessibility(page: Page) {
  const { violations } = await new AxeBuilder({ page })
    .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'])
    .setLegacyMode()
    .analyze()
  return violations.map(({ id, nodes: [node] }) => `${id}: ${node?.html.slice(0, 200)} ${node?.failureSummary}`)
}

/** For a page whose reads have all failed. */
export async function hidesFailure(page: Page) {
  const faults = (await retries(page).count()) ? [] : ['with every read failing, the page offers no retry']
  const claims = await page.locator('[data-empty] h2').allInnerTexts()
  return [...faults, ...claims.map(claim => `with every read failing, the page says "${claim}"`)]
}

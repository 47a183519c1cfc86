/*
 * Tests the tour's own checks against small planted pages. Each entry pairs a check with a body
 * that has the fault and one that is sound, and the loop at the end makes a test of each. A check
 * thus has to notice its fault and also keep quiet without it.
 */
import { expect, type Page, test } from '@playwright/test'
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

const retry = '<p role="alert"><button>إعادة المحاولة</button></p>'
/**
 * `above` pushes the rows down for `beginsLow`: 500 must fall below the middle of the window and
 * 200 above it. `undrawn` stands for rows not drawn, and 900 px of it leaves nothing where
 * `losesRows` looks.
 */
const list = (above: number, undrawn: number) =>
  `<div style="height:${above}px"></div><div style="height:${undrawn}px"></div><div data-rows><p style="height:900px">.</p></div>`
/**
 * The link covers the whole card and is painted over a button without a position, so it takes the
 * taps. A button with position:relative comes later in the page and lies on top.
 */
const card = (look: string) =>
  `<div style="position:relative"><a href="/" style="position:absolute;inset:0">1</a><button style="${look};padding:20px">رفض</button></div>`
const field = (width: number) => `<input aria-label="بحث" type="search" style="box-sizing:border-box;width:${width}px">`
/**
 * The 50 ms let the field's delayed answer run before `losesTyping` compares.
 */
const typesAndLooks = async (page: Page) => {
  await page.evaluate(typeAtOnce)
  await page.waitForTimeout(50)
  return losesTyping(page)
}
/**
 * The answer goes inside a double-quoted attribute, so it may hold single quotes only.
 */
const typed = (answer: string) => `<input type="text" aria-label="الاسم" oninput="setTimeout(() => { ${answer} })">`
/**
 * The spinner's patience is cut to 2.5 s, since the broken page has to use it up.
 */
const planted: [fault: string, check: (page: Page) => Promise<string[]>, broken: string, sound: string][] = [
  ['a spinner that stays', page => staysLoading(page, undefined, 2500), '<p class="animate-spin">.</p>', '<p>.</p>'],
  ['an error state', showsFailure, retry, '<button>حفظ</button>'],
  ['a number that is none', showsRawValues, 'NaN ر.ي', '12.5 ر.ي'],
  ['a raw text key', showsRawValues, 'admin.i18n_catalog', '<code>admin.i18n_catalog</code> a.b_c@brintova.example'],
  ['a row too wide', page => overflows(page, ''), '<p style="width:900px">.</p>', '<p>.</p>'],
  ['a list that begins low', beginsLow, list(500, 0), list(200, 0)],
  ['a list that has lost its rows', page => losesRows(page, ''), list(0, 900), list(0, 0)],
  ['a button whose edges are its card’s', isDeafAtEdges, card(''), card('position:relative')],
  ['a field without room', crampsText, field(40), field(120)],
  ['a field that drops what was typed', typesAndLooks, typed('this.value = 1'), typed('')],
  ['a field that moves while one types', typesAndLooks, typed("this.style.marginTop = '90px'"), typed('')],
  ['a button without a name', breaksAccessibility, '<button></button>', retry],
  ['a blank page in place of a failure', hidesFailure, '', retry],
  ['a false "nothing here"', hidesFailure, `${retry}<div data-empty><h2>لا توجد طلبات</h2></div>`, retry],
]

for (const [fault, check, broken, sound] of planted) {
  test(`the tour notices ${fault}`, async ({ page }) => {
    const faultsOf = async (body: string) => {
      // The language and the title are needed by the accessibility check, which would otherwise
      // fault the sound page too.
      await page.setContent(`<!doctype html><html lang="ar"><title>صفحة</title><body>${body}</body></html>`)
      return check(page)
    }
    // Exactly one, so a check that reports the same fault twice fails as well.
    expect(await faultsOf(broken)).toHaveLength(1)
    expect(await faultsOf(sound)).toEqual([])
  })
}

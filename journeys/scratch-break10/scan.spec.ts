/*
 * Looks through the built pages for amounts, codes and dates drawn back to front in the
 * right-to-left layout, and logs up to three a page. A page without a visitor is passed over, and
 * an error is logged so that the walk goes on.
 */
import { builtPages } from '../../tools/built-pages'
import { signInAs, test } from '../market'
import { staysLoading } from '../tour/checks'
import { addressToVisit, visitorOf } from '../tour/stops'
test.use({ serviceWorkers: 'block' })
test('scan', async ({ page, api }) => {
  test.setTimeout(300000)
  // No phone equals 0, so the first page always signs in; after that only a change of visitor
  // does.
  let who: any = 0
  for (const { path } of builtPages()) {
    const phone = visitorOf(path); if (!phone) continue
    try {
    const address = await addressToVisit(path, list => api(phone, `GET ${list}`))
    await (phone !== who ? signInAs(page, phone, address) : page.goto(address)); who = phone
    await page.waitForTimeout(150); await staysLoading(page, () => 0, 4000)
    const found = await page.evaluate(() => {
      const out = new Set<string>(); const w = document.createTreeWalker(document.body, 4)
      while (w.nextNode()) { const n = w.currentNode as Text
        for (const m of n.data.matchAll(/\d[\d,.]* (YER|SAR|USD)|\d+(-[A-Z\d]+)+|\+967\d+|\d{4}[-\/]\d\d[-\/]\d\d \d\d:\d\d(?! [صم])/g)) {
          const r = (i: number) => { const g = document.createRange(); g.setStart(n, i); g.setEnd(n, i + 1); return g.getBoundingClientRect() }
          const a = r(m.index), b = r(m.index + m[0].length - 1)
          // In a run on one line (tops less than 4 px apart), a first character standing to the
          // right of the last means the order was turned.
          if (a.width && Math.abs(a.top - b.top) < 4 && a.left > b.left) out.add(`<${n.parentElement?.tagName} ${n.parentElement?.className}> ${n.data.slice(0, 80)}`)
        } }
      return [...out].slice(0, 3) })
    if (found.length) console.log(path, found.join('\n   '))
    } catch (e) { console.log('ERR', path, String(e).slice(0, 80)) }
  }
})

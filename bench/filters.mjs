// How soon a filter shows on a cheap phone, and on an office's old computer, when the market has 2,000 of everything:
// `node bench/filters.mjs http://localhost:4173`, the address of a built app with the sandbox behind it.
import { cpuSlowdown, judged, openLongList, screens } from './phone.mjs'

const url = process.argv[2] ?? 'http://localhost:4173'
/** Each in a fresh browser, where the code still runs cold. A press counts with its median. */
const runs = 3

const chips = (group, count) => page =>
  [...Array(count).keys()].map(index => async () => {
    const all = page.getByRole('group', { name: group }).getByRole('button')
    return all.nth((index + 1) % count)
  })

const inSheet = (dropdown, choices) => page =>
  choices.map(label => async () => {
    await page.getByRole('button', { name: 'تصفية النتائج' }).click()
    const sheet = page.getByRole('dialog')
    await sheet.getByLabel(dropdown, { exact: true }).selectOption({ label })
    return sheet.getByRole('button', { name: 'تطبيق' })
  })

const clearing = page => [async () => page.getByRole('button', { name: 'مسح الفلاتر' }).first()]

/** Each kind of filter gives its presses; a press prepares the page and names the control. */
const lists = {
  'admin-payments': {
    path: '/finance/review',
    tab: 'المدفوعات',
    filters: { sheet: inSheet('الحالة', ['معتمد', 'بانتظار المراجعة']), clearing },
  },
  'admin-bank-accounts': {
    path: '/admin/payments-bank-accounts',
    tab: 'المدفوعات',
    filters: { sheet: inSheet('نوع التحويل', ['تحويل بنكي', 'الدفع عند الاستلام']), clearing },
  },
  'admin-audit': {
    path: '/admin/audit-logs',
    filters: { chips: chips('نوع السجلات', 5), sheet: inSheet('الأولوية / الخطورة', ['عالية', 'منخفضة']), clearing },
  },
}

async function pressAll(name, { path, tab, filters }, screen) {
  const { browser, page, slowDown, timeToShow } = await openLongList(url, name, path, screen)
  try {
    if (tab) await page.getByRole('tab', { name: tab }).click()
    const times = {}
    for (const [kind, pressesOn] of Object.entries(filters)) {
      times[kind] = []
      for (const prepare of pressesOn(page)) {
        const control = await prepare()
        await slowDown(cpuSlowdown)
        times[kind].push(await timeToShow(control))
        await slowDown(1)
        await page.getByRole('progressbar', { name: 'جاري التحميل...' }).waitFor({ state: 'detached' })
        await page.waitForTimeout(1000)
      }
    }
    return times
  } finally {
    await browser.close()
  }
}

const median = times => times.toSorted((one, other) => one - other)[times.length >> 1]

console.log(
  `\n| filters, processor ÷${cpuSlowdown} | screen | from the press to the last change in sight (100 ms) |\n|---|---|---|`,
)
for (const [name, list] of Object.entries(lists)) {
  for (const [screen, settings] of Object.entries(screens)) {
    const all = []
    for (let run = 0; run < runs; run++) all.push(await pressAll(name, list, settings))
    const cells = Object.entries(all[0]).map(([kind, presses]) => {
      const medians = presses.map((_, press) => median(all.map(times => times[kind][press])))
      return `${kind} ${medians.map(time => judged(time, 110, 0)).join(' / ')}`
    })
    console.log(`| ${name} | ${screen} | ${cells.join('; ')} |`)
  }
}

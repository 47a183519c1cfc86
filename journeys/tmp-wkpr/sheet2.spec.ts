/*
 * Lays the pictures of one folder out on contact sheets, each under its file name, and saves the
 * sheets beside them.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { test } from '@playwright/test'
for (const [size, per, w] of [['phone', 8, 400], ['wide', 6, 800]] as const)
  test(`sheet ${size}`, async ({ browser }) => {
    const files = readdirSync('/tmp/look2').filter(f => f.startsWith(''))
    // With its margins a phone picture takes 404 px, so four fit in 1640 and eight make two rows;
    // wide ones take 804, two to a row.
    const page = await browser.newPage({ viewport: { width: size === 'phone' ? 1640 : 1620, height: 800 } })
    for (let i = 0; i < files.length; i += per) {
      const html = files.slice(i, i + per).map(f => `<figure style="margin:2px;display:inline-block"><figcaption>${f}</figcaption><img width=${w} src="data:image/png;base64,${readFileSync(`/tmp/look2/${f}`).toString('base64')}"></figure>`).join('')
      await page.setContent(`<body style="margin:0">${html}`)
      await page.screenshot({ path: `/tmp/look2/sheet-${size}-${i / per}.png`, fullPage: true })
    }
  })

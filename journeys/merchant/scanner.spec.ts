import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { wholeChromium } from '../browsers'
import { button } from '../controls'
import { expect, people, signInAs, test } from '../market'

const barcode = '6291041500213'
const film = join(tmpdir(), `brintova-barcode-${process.pid}.y4m`)

/** The bars of an EAN-13 that begins with 6, black as "1". */
function barsOf(digits: string) {
  const odd = '0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011'.split(' ')
  const bars = [...digits.slice(1)].map((digit, at) => {
    const left = odd[Number(digit)] ?? ''
    const right = [...left].map(bit => 1 - Number(bit))
    return at > 5 ? right.join('') : [1, 2, 3].includes(at) ? right.reverse().join('') : left
  })
  return `101${bars.slice(0, 6).join('')}01010${bars.slice(6).join('')}101`
}

test.beforeAll(() => {
  const [width, height, bars] = [640, 480, barsOf(barcode)]
  const frame = Buffer.alloc(width * height * 1.5, 128)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++)
      frame[y * width + x] = y > 150 && y < 330 && bars[Math.floor((x - 130) / 4)] === '1' ? 30 : 220
  writeFileSync(
    film,
    Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F5:1 Ip A1:1 C420jpeg\nFRAME\n`), frame]),
  )
})

test.afterAll(() => rmSync(film))

test.use({
  launchOptions: {
    executablePath: wholeChromium,
    args: [
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
      '--deny-permission-prompts',
    ],
  },
})

test('a refused camera leaves typing; an allowed one reads an EAN-13, and its product fills the form', async ({
  page,
  context,
  api,
}) => {
  test.slow()
  const [category] = await api<{ id: number }[]>(people.storeOwner, 'GET /catalog/categories')
  await api(people.storeOwner, 'POST /catalog/products', {
    nameAr: 'زيت فرامل',
    categoryId: category?.id,
    sku: barcode,
  })
  await signInAs(page, people.storeOwner, '/merchant/listings/create')
  const scan = async () => {
    await page.getByRole('tab', { name: 'مسح باركود' }).click()
    await page.getByRole('button', { name: 'مسح QR / Barcode' }).click()
  }

  await scan()
  await expect(page.getByText('تعذر قراءة الكود')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'إدخال الكود يدوياً' }).click()
  await page.getByLabel('الكود أو رقم القطعة').fill('XY-9')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('رقم القطعة / SKU')).toHaveValue('XY-9')

  await context.grantPermissions(['camera'])
  await scan()
  // On a busy machine the camera's film plays slowly.
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('زيت فرامل', { timeout: 45_000 })
  await expect(page.getByLabel('رقم القطعة / SKU')).toHaveValue(barcode)
  await expect(page.getByText('هذا المنتج موجود في الكتالوج')).toBeVisible()

  // The next part is unknown. A reload between the two makes no difference.
  await page.reload()
  await page.getByRole('tab', { name: 'مسح باركود' }).click()
  await button(page, 'إدخال الكود يدوياً').click()
  await page.getByLabel('الكود أو رقم القطعة').fill('XY-10')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('رقم القطعة / SKU')).toHaveValue('XY-10')
  await expect(page.getByLabel('اسم المنتج')).toHaveValue('')
  await expect(page.getByLabel('الفئة')).toHaveValue('-1')
})

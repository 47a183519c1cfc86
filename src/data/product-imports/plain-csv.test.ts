import { expect, test } from 'vitest'
import { plainCsv } from './plain-csv'

const bytesOf = (text: string) => new TextEncoder().encode(text)
const head = 'product_name,price_yer,stock_quantity'

test.each<[string, string, number?]>([
  ['with a byte-order mark', `\uFEFF${head}\r\nسير,7500,4\r\n\r\n`],
  ['with signs and a line feed inside cells', `"product_name","price;yer"\n"سير; ""أ"",\nجديد\tx",7500\n`],
  ['with one column', 'product_name\nسير;مروحة\n'],
  ['whose last name is cut within a letter', `${head}\nسير مكيف`, -1],
  ['that is none', 'PK\u0003\u0004\0;,'],
])('a CSV file %s leaves as it came', (_, text, end) => {
  const bytes = bytesOf(text).slice(0, end)
  expect(plainCsv(bytes)).toBe(bytes)
})

test.each([
  ['"name,ar";price\nسير;7,5', '"name,ar",price\nسير,"7,5"'],
  ['sep=;\r\nname;price\r\n"a;b";1\r\n', 'name,price\r\n"a;b",1\r\n'],
  ['sep=,\nname,price\nسير,1', 'name,price\nسير,1'],
  ['name\tprice\nفلتر 5" أسود, جديد\t1', 'name,price\n"فلتر 5"" أسود, جديد",1'],
])('%j leaves as a spreadsheet’s own "CSV UTF-8"', (saved, sent) => {
  expect(new TextDecoder('utf-8', { ignoreBOM: true }).decode(plainCsv(bytesOf(saved)))).toBe(`\uFEFF${sent}`)
})

import { expect, test } from 'vitest'
import { csvRows, xlsRows } from '../../../journeys/downloads'
import { csvText, toCsv, toXls } from './sheets'

const opening = ['<html><body>', '<table>']

test.each([
  ['=HYPERLINK("http://x")', `'=HYPERLINK("http://x")`],
  [' @SUM(A1)', "' @SUM(A1)"],
  ['-2+3+cmd|x', "'-2+3+cmd|x"],
  ['\t=1', "'\t=1"],
  ['+5', '+5'],
  ['-1,200.50', '-1,200.50'],
  ['-', '-'],
  [-2, '-2'],
  [0, '0'],
  [null, ''],
  ['زيت "5W-30"،\nأصلي, جديد', 'زيت "5W-30"،\nأصلي, جديد'],
  ['R&D </td><script>', 'R&D </td><script>'],
])('the cell %j is read back as %j, never as a formula or markup', (cell, read) => {
  const rows = [['البند'], [], [cell, 'x']]
  const expected = [['البند'], [], [read, 'x']]
  expect(csvRows(toCsv(rows))).toEqual(expected)
  expect(xlsRows(toXls(rows, { opening }))).toEqual(expected)
})

test('files start with the byte-order mark, the text for the clipboard does not', () => {
  for (const file of [toCsv([['أ']]), toXls([['أ']], { opening })]) {
    expect([...file.slice(0, 3)]).toEqual([0xef, 0xbb, 0xbf])
  }
  expect(csvText([['أ', 1], ['ب']])).toBe('"أ","1"\n"ب"')
})

test('a sheet has titles in its first row only, and keeps a phone as text', () => {
  expect(new TextDecoder().decode(toXls([['A/B'], ['+967771000001']], { opening }))).toBe(
    `<html><body>\n<table>\n<tr>\n<th>A&#47;B</th>\n</tr>\n<tr>\n<td style="mso-number-format:'\\@'">+967771000001</td>\n</tr>\n</table></body></html>\n`,
  )
})

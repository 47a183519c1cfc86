import { expect, test } from 'vitest'
import { csvRows, xlsRows } from '../../../journeys/downloads'
import { pastedText, toCsv, toXls } from './sheets'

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
  expect(pastedText([['أ', 1], ['ب']])).toBe('"أ"\t"1"\n"ب"')
})

const codes = ['+967771000001', '0986452041', '0012E5', '10-12', '6281234567890']
const others = ['205400.0', '4000.00', '33629.50819672131', '12', '2026-12-26', '90915-YZZE1']

test('phones and part numbers stay themselves in a CSV file and when pasted, sums and days are read', () => {
  const rows = [codes.map(code => `="${code}"`), others]
  expect(csvRows(toCsv([codes, others]))).toEqual(rows)
  expect(pastedText([codes.slice(1, 2)])).toBe('"=""0986452041"""')
})

test('a sheet has titles in its first row only, and keeps phones and part numbers as text, but no sum and no day', () => {
  const asText = `<td style="mso-number-format:'\\@'" sdnum="0;0;@">`
  expect(new TextDecoder().decode(toXls([['A/B'], codes, others], { opening }))).toBe(
    [
      ...['<html><body>', '<table>', '<tr>', '<th>A&#47;B</th>', '</tr>'],
      ...['<tr>', ...codes.map(code => `${asText}${code}</td>`), '</tr>'],
      ...['<tr>', ...others.map(other => `<td>${other}</td>`), '</tr>', '</table></body></html>', ''],
    ].join('\n'),
  )
})

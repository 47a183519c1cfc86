import { expect, test } from 'vitest'
import { safeExportFileName, saveBytesToDownloads, saveBytesToPath } from './export-file'

const folder = '/storage/emulated/0/Download'

function fakeDownloads(...names: string[]) {
  const files = new Map(names.map(name => [`${folder}/${name}`, 1]))
  return {
    exists: async (path: string) => files.has(path),
    async write(path: string, { length }: Uint8Array) {
      files.set(path, length)
      return length
    },
  }
}

test.each([
  ['  ', 'brintova-export'],
  [' ?/ : ', '-'],
  ['تقرير المبيعات: 05/03/2024 ؟', 'تقرير-المبيعات-05-03-2024-؟'],
  ['a -- b\t"c".tar.gz', 'a-b-c-.tar.gz'],
])('%j is written as %s', (name, safe) => {
  expect(safeExportFileName(name)).toBe(safe)
  expect(safeExportFileName(safe)).toBe(safe)
})

test('no export replaces an earlier one', async () => {
  const to = fakeDownloads('report.pdf', 'report-2.pdf', 'archive.tar.gz', '.env')
  const save = async (name: string) => (await saveBytesToDownloads(new Uint8Array(3), name, { to })).fileName
  expect([await save('report.pdf'), await save('report.pdf')]).toEqual(['report-3.pdf', 'report-4.pdf'])
  expect([await save('archive.tar.gz'), await save('.env')]).toEqual(['archive.tar-2.gz', '.env-2'])
  const full = fakeDownloads('a.pdf', ...Array.from({ length: 998 }, (_, index) => `a-${index + 2}.pdf`))
  expect((await saveBytesToDownloads(new Uint8Array(3), 'a.pdf', { to: full })).fileName).toMatch(/^\d{13}-a\.pdf$/)
})

test('a path is written as it is, a blank one goes to the downloads', async () => {
  const to = fakeDownloads()
  expect(await saveBytesToPath(new Uint8Array(2), ' C:\\out\\x.csv ', { to })).toEqual({
    path: 'C:\\out\\x.csv',
    fileName: 'x.csv',
    exists: true,
    length: 2,
  })
  const blank = await saveBytesToPath(new Uint8Array(), ' ', { to })
  expect(blank).toMatchObject({ fileName: 'brintova-export.bin', exists: false, length: 0 })
})

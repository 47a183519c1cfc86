import { expect, test } from 'vitest'
import '@/core/texts/account-texts'
import type { ImageLimits } from '@/platform/image-scaling'
import type { PickedFile } from '@/platform/pick-files'
import { type DocumentType, prepareDocument } from './verification-documents'

const file = (name: string, kilobytes: number): PickedFile => ({
  name,
  type: '',
  bytes: new Uint8Array(kilobytes * 1024).fill(65),
})
const scale = async ({ name }: PickedFile, { maxBytes = 0 }: ImageLimits) =>
  name.startsWith('damaged')
    ? null
    : { name: name.replace(/\.\w+$/, '.jpg'), type: 'image/jpeg', bytes: new Uint8Array(maxBytes) }

test.each<[DocumentType, string, number, object]>([
  ['NATIONAL_ID', 'card.PNG', 4000, { fileName: 'card.jpg', mimeType: 'image/jpeg', fileSizeBytes: 245_760 }],
  ['PASSPORT', 'page.jpeg', 600, { fileName: 'page.jpeg', mimeType: 'image/jpeg', fileSizeBytes: 614_400 }],
  ['BANK_STATEMENT', 'scan.PDF', 600, { fileName: 'scan.PDF', mimeType: 'application/pdf' }],
])('%s: %s of %i KB is held', async (type, name, size, expected) => {
  const document = await prepareDocument(type, 'MAIN', file(name, size), scale)
  expect(document).toMatchObject({ documentType: type, side: 'MAIN', ...expected })
  expect(atob(document.fileContentBase64)).toHaveLength(document.fileSizeBytes)
})

test.each<[DocumentType, string, number, string]>([
  ['NATIONAL_ID', 'card.jpg', 0, 'تعذر قراءة الملف'],
  ['NATIONAL_ID', 'card.webp', 10, 'صيغة الملف غير مسموحة'],
  ['NATIONAL_ID', 'card.pdf', 10, 'صيغة الملف غير مسموحة'],
  ['BANK_STATEMENT', 'scan.jpg', 10, 'صيغة الملف غير مسموحة'],
  ['NATIONAL_ID', 'damaged.jpg', 900, 'الحد الأقصى لكل ملف هو 240.0 KB'],
  ['COMMERCIAL_REGISTRATION', 'register.pdf', 701, 'الحد الأقصى لكل ملف هو 700.0 KB'],
])('%s: %s of %i KB is refused: %s', async (type, name, size, reason) => {
  await expect(prepareDocument(type, 'MAIN', file(name, size), scale)).rejects.toThrow(reason)
})

import { expect, test, vi } from 'vitest'
import { TransportFailure } from '@/core/http/transport'
import { decodeBase64File, previewErrorMessage, previewKindOf, SecureFileRepository } from './secure-files'

const refusal = (status: number) =>
  new TransportFailure('badResponse', `HTTP ${status}`, { status, headers: new Headers(), data: null })

/** Answers with the data, and refuses the paths it is told to. */
function server({ data = null as unknown, headers = {}, refuse = {} as Record<string, number> } = {}) {
  const post = vi.fn(async () => ({ status: 200, headers: new Headers(), data }))
  const download = vi.fn(async (path: string) => {
    if (refuse[path]) throw refusal(refuse[path])
    return { bytes: new Uint8Array([1]), headers: new Headers(headers) }
  })
  return { post, download, files: new SecureFileRepository({ post, download }) }
}

const receipt = { bytes: new Uint8Array([0, 255]), fileName: ' ', mimeType: '', purpose: ' ', resourceType: ' ' }

test('an upload is private, complete, and gives the stored file', async () => {
  const { post, files } = server({ data: { data: { id: null, publicId: 17, file_name: 'a.png', size: '2048' } } })
  expect(await files.upload({ ...receipt, organizationId: ' 5 ' })).toEqual({
    id: '17',
    fileName: 'a.png',
    mimeType: 'application/octet-stream',
    sizeBytes: 2048,
    downloadUrl: null,
  })
  const sent = (post.mock.calls as unknown as [string, { data: object }][])[0]
  expect(sent?.[0]).toBe('/files')
  expect(JSON.parse(JSON.stringify(sent?.[1].data))).toEqual({
    fileName: 'attachment',
    mimeType: 'application/octet-stream',
    fileSizeBytes: 2,
    fileContentBase64: 'AP8=',
    purpose: 'general',
    organizationId: '5',
    publicRead: false,
  })
})

test.each([
  [{ data: { name: 'a.png' } }, 'لم يكتمل رفع الملف'],
  [{ data: [] }, 'لم يكتمل رفع الملف'],
  ['stored', 'لم يكتمل رفع الملف'],
])('an upload answered with %j failed', async (data, message) => {
  await expect(server({ data }).files.upload(receipt)).rejects.toThrow(message)
})

test('an empty file is not sent', async () => {
  const { post, files } = server()
  await expect(files.upload({ ...receipt, bytes: new Uint8Array() })).rejects.toThrow('الملف المختار فارغ')
  expect(post).not.toHaveBeenCalled()
})

test.each([
  ['/api/v1/files/x', '/files/x'],
  ['api/v1/files/x', '/files/x'],
  [' files/x ', '/files/x'],
  ['https://elsewhere.example/api/v1/files/uploaded-files/F1/view?x=1', '/files/uploaded-files/F1/view?x=1'],
])('%s is asked of our server as %s', async (path, asked) => {
  const { download, files } = server()
  await files.download({ path })
  expect(download.mock.calls).toEqual([[asked]])
})

test.each([
  ['/files/uploaded-files/ab12/download?v=2', 403, ['/files/uploaded-files/ab12/secure-view']],
  ['/files/uploaded-files/ab12/download', 404, []],
  ['/files/other/ab12', 403, []],
])('%s refused with %s', async (path, status, then) => {
  const { download, files } = server({ refuse: { [path]: status } })
  await files.download({ path }).catch(() => {})
  expect(download.mock.calls.flat()).toEqual([path, ...then])
})

test.each([
  ["attachment; filename*=UTF-8''%D8%AA%D9%82%D8%B1%D9%8A%D8%B1.pdf; filename=x.pdf", 'تقرير.pdf'],
  ['attachment; filename="my report.pdf"', 'my report.pdf'],
  ["attachment; filename*=UTF-8''%D8%", 'known.pdf'],
  ['', 'known.pdf'],
])('the name in %j', async (header, fileName) => {
  const { files } = server({ headers: { 'content-disposition': header } })
  expect(await files.download({ path: 'x', fileName: 'known.pdf' })).toMatchObject({ fileName })
})

test.each([
  ['data:image/png;base64,AP\n 8=', { mimeType: 'image/png', bytes: [0, 255] }],
  ['AP8=', { mimeType: 'application/octet-stream', bytes: [0, 255] }],
  ['هذا ليس ملفا', null],
  ['data:image/png;base64,', null],
  [null, null],
])('inline file %j', (text, file) => {
  const decoded = decodeBase64File(text)
  expect(decoded && { mimeType: decoded.mimeType, bytes: [...decoded.bytes] }).toEqual(file)
})

test.each([
  ['IMAGE/JPEG', '', '', 'image'],
  ['application/pdf', 'scan.png', '', 'image'],
  ['', 'FILE.PDF', 'x.png', 'pdf'],
  ['', '', '/files/photo.webp', 'image'],
  ['application/zip', 'a.zip', '', 'other'],
] as const)('preview of %s %s %s', (mimeType, fileName, fileUrl, kind) => {
  expect(previewKindOf({ mimeType, fileName, fileUrl })).toBe(kind)
})

test('why a file cannot be shown', () => {
  expect(previewErrorMessage(refusal(403))).toContain('ليس لديك صلاحية')
  expect(previewErrorMessage(refusal(404))).toContain('تعذر العثور على الملف')
  expect(previewErrorMessage(refusal(500))).toBe('تعذر فتح الملف حاليًا. رمز الخطأ: 500')
  expect(previewErrorMessage(new TransportFailure('connectionError', ''))).toContain('تأكد من الاتصال')
})

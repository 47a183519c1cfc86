/*
 * Stores uploaded files and sends them back to those who may see them. An upload is decoded and
 * measured by decodeFile before it is stored, and its reply carries the link for fetching it. On
 * the way out, a public file needs no session, an owner may use any of the three ways, and others
 * with a stake in the file may only use secure-view.
 */
import type { Context, Hono } from 'hono'
import { files, fileUrl, type StoredFile, storeFile } from '../../seed/files'
import type { Person } from '../../seed/people'
import { membershipsOf } from '../../seed/providers/organizations'
import { inOrganization } from '../../server/access'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import { isAdmin, signedIn } from '../../server/sessions'
import type { World } from '../../server/world'

/**
 * Counts decoded bytes, not base64 text, which is about a third longer. Exactly 10,485,760 bytes
 * still pass.
 */
const largest = 10 * 1024 * 1024

export function fileRoutes(app: Hono, world: World) {
  app.post('/files', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c, { fileName: 'اسم الملف مطلوب', fileContentBase64: 'الملف المختار فارغ' })
    // The organization is optional, but whoever names one must have access to it before the file
    // is stored under it.
    if (textOf(sent.organizationId)) inOrganization(world, c, sent.organizationId)
    const bytes = decodeFile(sent.fileContentBase64)
    const file = storeFile(world, {
      ownerId: person.id,
      organizationId: textOf(sent.organizationId),
      purpose: textOf(sent.purpose) || 'general',
      fileName: sent.fileName,
      mimeType: textOf(sent.mimeType) || 'application/octet-stream',
      isPublic: sent.publicRead === true,
      bytes,
    })
    const { id, fileName, mimeType } = file
    return reply(c, { id, fileId: id, fileName, mimeType, size: bytes.length, downloadUrl: fileUrl(id) }, 201)
  })

  app.get('/files/uploaded-files/:id/:way{view|download|secure-view}', c => {
    const file = files(world).get(c.req.param('id'))
    // An unknown id also asks for a session, so the 404 comes after that check.
    const person = file?.isPublic ? null : signedIn(world, c).person
    if (!file) refuse(404, 'FILE_NOT_FOUND', 'الملف غير موجود')
    const way = c.req.param('way')
    // No person here means the file is public. A finance user who is not the owner can open a file
    // with secure-view but is refused with download.
    const may = !person || file.ownerId === person.id || (way === 'secure-view' && isParty(world, file, person))
    if (!may) refuse(403, 'FORBIDDEN', 'ليس لديك صلاحية للوصول إلى هذا الملف')
    return sendFile(c, file, way === 'download' ? 'attachment' : 'inline')
  })
}

/** Refuses what is empty, unreadable or too large. */
export function decodeFile(base64: string) {
  // Buffer.from skips characters it does not know instead of failing, so they must be caught here.
  // A data URL is refused for the colon and comma in its prefix.
  if (!/^[A-Za-z0-9+/\s]+={0,2}$/.test(base64)) refuse(400, 'INVALID_FILE', 'تعذر قراءة الملف المرسل')
  const bytes = new Uint8Array(Buffer.from(base64, 'base64'))
  if (bytes.length > largest) refuse(413, 'FILE_TOO_LARGE', 'حجم الملف أكبر من 10 ميجابايت')
  return bytes
}

/**
 * One match is enough. The organization's id is turned into text because the file keeps it as
 * text.
 */
const isParty = (world: World, file: StoredFile, person: Person) =>
  isAdmin(person) ||
  person.roles.some(role => role === 'finance' || role === 'support') ||
  (file.purpose.startsWith('PAYMENT_') && person.permissions.includes('finance.payments.review')) ||
  (/VERIFICATION|SUBSCRIPTION/.test(file.purpose) && person.permissions.includes('review_verifications')) ||
  file.readers.includes(person.id) ||
  membershipsOf(world, person.id).some(({ organization }) => String(organization.id) === file.organizationId)

/**
 * Header values cannot carry Arabic letters, so the file name is percent-encoded. nosniff keeps
 * browsers to the stored type.
 */
const sendFile = (c: Context, file: StoredFile, disposition: string) =>
  c.body(file.bytes, 200, {
    'content-type': file.mimeType,
    'content-disposition': `${disposition}; filename*=UTF-8''${encodeURIComponent(file.fileName)}`,
    'x-content-type-options': 'nosniff',
  })

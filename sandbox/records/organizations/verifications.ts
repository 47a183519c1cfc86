/*
 * Keeps the verification requests of a world and moves them from one status to the next.
 * submitVerification opens a request and addDocument attaches papers; both lead to handIn when a
 * request enters the queue, which also tells the staff who review. decideVerification carries a
 * verdict over to the request, the organisation and its first subscription, then tells the owners.
 * Status changes of a request go through step, so that its history keeps pace.
 */
import { files, fileUrl, storeFile } from '../../seed/files'
import type { Person } from '../../seed/people'
import { findOrganization, type Organization } from '../../seed/providers/organizations'
import { seedVerifications } from '../../seed/providers/verifications'
import { refuse, textOf } from '../../server/reply'
import { nextId, perWorld, type World } from '../../server/world'
import { notify } from '../notifications'
import { staffWith } from '../users'
import { decideSubscription, ownersOf, subscriptionsOf } from './subscriptions'

export type VerificationStatus =
  'SUBMITTED' | 'UNDER_REVIEW' | 'DOCUMENTS_REQUIRED' | 'APPROVED' | 'REJECTED' | 'SUSPENDED'

export interface VerificationDocument {
  id: number
  documentType: string
  side: string
  fileName: string
  mimeType: string
  fileUrl: string
  notes: string
}

export interface Verification {
  id: number
  organizationId: number
  status: VerificationStatus
  /** The applicant's own words. */
  notes: string
  documents: VerificationDocument[]
  /** The oldest first: the first step is the submission, and a reviewer's note stands in the step it came with. */
  history: { status: VerificationStatus; note: string; personId: string; at: string }[]
}

/** The newest first. */
export const verifications = perWorld((world): Verification[] => seedVerifications(world))

export const verificationsOf = (world: World, organization: Organization) =>
  verifications(world).filter(one => one.organizationId === organization.id)

export const latestVerification = (world: World, organization: Organization) =>
  verifications(world).find(one => one.organizationId === organization.id)

/** An organisation that has never applied is a draft. */
export const verificationStatusOf = (world: World, organization: Organization) =>
  latestVerification(world, organization)?.status ?? 'DRAFT'

/**
 * Ids are compared as text, so 541 and '541' find the same request. A request whose organisation
 * is not found is refused like a missing one: callers get both or an error.
 */
export function verificationWithId(world: World, id: unknown) {
  const request = verifications(world).find(one => String(one.id) === String(id))
  const organization = request && findOrganization(world, request.organizationId)
  return request && organization ? { request, organization } : refuse(404, 'NOT_FOUND', 'طلب التوثيق غير موجود')
}

/**
 * These two block a second application. DOCUMENTS_REQUIRED is left out, so an applicant who was
 * asked for papers may also start a new request.
 */
const waiting: VerificationStatus[] = ['SUBMITTED', 'UNDER_REVIEW']
const undecided: VerificationStatus[] = [...waiting, 'DOCUMENTS_REQUIRED']

/** A request that a newer one has replaced cannot be decided any more. */
export const canReview = (world: World, request: Verification) =>
  undecided.includes(request.status) &&
  verifications(world).find(one => one.organizationId === request.organizationId) === request

/**
 * Only a waiting request stands in the way. After any other status a new one is opened, and
 * canReview then turns false for the older one.
 */
export function submitVerification(world: World, organization: Organization, by: Person, notes = '') {
  const last = latestVerification(world, organization)
  if (last && waiting.includes(last.status)) refuse(409, 'REQUEST_PENDING', 'لديك طلب توثيق قيد المراجعة')
  const request: Verification = {
    id: nextId(world),
    organizationId: organization.id,
    status: 'SUBMITTED',
    notes,
    documents: [],
    history: [],
  }
  // It must go to the front: latestVerification and canReview take the first match for the
  // organisation as its current request.
  verifications(world).unshift(request)
  // The history was left empty above because handIn writes the first SUBMITTED step.
  handIn(world, request, organization, by)
  return request
}

/** Papers for a request that was sent back for them put it into the queue again. */
export function addDocument(
  world: World,
  request: Verification,
  by: Person,
  sent: Pick<VerificationDocument, 'documentType' | 'fileName' | 'fileUrl'> & Partial<VerificationDocument>,
) {
  // A rejected or approved request takes no more papers either; the way back from a rejection is a
  // new submitVerification.
  if (!canReview(world, request)) refuse(409, 'ALREADY_REVIEWED', 'تمت مراجعة هذا الطلب مسبقًا')
  // The id is the path segment after uploaded-files/, so 'uploaded-files/abc/x' looks for 'abc'.
  // Where no file is found, the mime type falls back to an empty text.
  const file = files(world).get(/uploaded-files\/([^/]+)/.exec(sent.fileUrl)?.[1] ?? '')
  // What was sent is spread last, so a mimeType given by the caller wins over that of the stored
  // file.
  const document = { id: nextId(world), side: '', notes: '', mimeType: file?.mimeType ?? '', ...sent }
  request.documents.push(document)
  // Papers added while the request already waits cause no new step and no second notice.
  if (request.status === 'DOCUMENTS_REQUIRED')
    handIn(world, request, verificationWithId(world, request.id).organization, by)
  return document
}

/** Papers that travel inside a request, as those of a registration do, become files first. */
export function addInlineDocuments(world: World, request: Verification, by: Person, sent: Record<string, unknown>[]) {
  for (const paper of sent) {
    const { id, fileName } = storeFile(world, {
      ownerId: by.id,
      organizationId: String(request.organizationId),
      purpose: 'VERIFICATION_DOCUMENT',
      fileName: textOf(paper.fileName) || 'document',
      mimeType: textOf(paper.mimeType) || 'application/octet-stream',
      bytes: new Uint8Array(Buffer.from(textOf(paper.fileContentBase64), 'base64')),
    })
    const [documentType, side, notes] = [textOf(paper.documentType), textOf(paper.side), textOf(paper.notes)]
    // If the request was sent back for papers, the first one makes it SUBMITTED, so the others of
    // the same batch are added without calling handIn again.
    addDocument(world, request, by, { documentType, side, notes, fileName, fileUrl: fileUrl(id) })
  }
}

function handIn(world: World, request: Verification, organization: Organization, by: Person) {
  step(world, request, 'SUBMITTED', by, '')
  // An approved or suspended organisation keeps its standing while a new request waits.
  if (!['APPROVED', 'SUSPENDED'].includes(organization.status)) organization.status = 'PENDING_REVIEW'
  // What was paid waits for the new decision too.
  const paid = subscriptionsOf(world, organization).find(row => row.refusedWithAccount)
  // Clearing the mark keeps a later hand-in from finding this row again, and PENDING_REVIEW is the
  // status that decideVerification looks for.
  if (paid) Object.assign(paid, { status: 'PENDING_REVIEW', reviewNote: '', refusedWithAccount: false })
  notify(world, staffWith(world, 'review_verifications'), {
    category: 'APPROVAL',
    eventKey: 'VERIFICATION_SUBMITTED',
    title: 'طلب توثيق جديد',
    body: `${organization.name} بانتظار المراجعة.`,
    audience: 'ADMIN',
  })
}

/**
 * The titles of the owners' notices. The keys also make up the Verdict type, and each must be a
 * VerificationStatus because step stores it.
 */
const verdicts = {
  APPROVED: 'تم اعتماد حسابك',
  REJECTED: 'تم رفض طلب التوثيق',
  DOCUMENTS_REQUIRED: 'طلبك يحتاج مستندات إضافية',
  SUSPENDED: 'تم تعليق حسابك',
}
export type Verdict = keyof typeof verdicts

/**
 * The verdict becomes the organisation's status. Approving starts its first subscription; rejecting refuses it until new
 * papers come: what was paid need not be paid again.
 */
export function decideVerification(world: World, request: Verification, verdict: Verdict, by: Person, note: string) {
  const { organization } = verificationWithId(world, request.id)
  // The newest request can still change after its decision, but only between two statuses:
  // APPROVED may become SUSPENDED and SUSPENDED may become APPROVED. Rejecting an approved one
  // compares its status with null, which never matches, and is refused.
  const turnsRound =
    request === latestVerification(world, organization) &&
    request.status === (verdict === 'SUSPENDED' ? 'APPROVED' : verdict === 'APPROVED' ? 'SUSPENDED' : null)
  if (!canReview(world, request) && !turnsRound) refuse(409, 'ALREADY_REVIEWED', 'تمت مراجعة هذا الطلب مسبقًا')
  step(world, request, verdict, by, note)
  organization.status = verdict
  // Any verdict other than a suspension clears the reason of an earlier one.
  organization.suspensionReason = verdict === 'SUSPENDED' ? note : ''

  // Asking for documents or suspending leaves this subscription as it is; only the two verdicts
  // below decide it.
  const first = subscriptionsOf(world, organization).find(row => row.initialSignup && row.status === 'PENDING_REVIEW')
  if (first && verdict === 'REJECTED') {
    decideSubscription(world, first, 'reject', note)
    // handIn looks for this mark when the organisation applies again.
    first.refusedWithAccount = true
  }
  if (first && verdict === 'APPROVED') decideSubscription(world, first, 'approve', '')
  notify(world, ownersOf(organization), {
    category: 'APPROVAL',
    eventKey: `VERIFICATION_${verdict}`,
    title: verdicts[verdict],
    body: note || organization.name,
    priority: 'HIGH',
  })
}

/**
 * Status and history change together, so the last entry matches the current status. The time is
 * that of the world's clock, not the machine's.
 */
function step(world: World, request: Verification, status: VerificationStatus, by: Person, note: string) {
  request.status = status
  request.history.push({ status, note, personId: by.id, at: world.now().toISOString() })
}

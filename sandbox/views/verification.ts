/*
 * Turns a verification request and its history into one reply. The history is read as oldest
 * first: the current review, the notes and the status changes are all derived from it.
 */
import type { Verification } from '../records/organizations/verifications'
import { nameOf } from '../records/users'
import type { World } from '../server/world'

/** A request as the provider reads it, and as it stands inside an organisation or a user. */
export function verificationView(world: World, request: Verification) {
  const { history, documents } = request
  // The latest step that isn't a submission. After SUBMITTED, REJECTED, SUBMITTED this is still
  // the rejection, while submitted_at below already shows the third step.
  const review = history.findLast(step => step.status !== 'SUBMITTED')
  const notes = history
    .filter(step => step.note)
    .map(({ note, status, personId, at }) => ({
      note,
      note_type: status,
      actor: nameOf(world, personId),
      created_at: at,
    }))
  // The submitter is whoever made the first step, even after a resubmission. Each change takes its
  // from_status from the step before it, and the first starts from DRAFT.
  return {
    id: String(request.id),
    status: request.status,
    request_status: request.status,
    notes: request.notes,
    review_summary: review?.note ?? '',
    submitted_by: nameOf(world, history[0]?.personId ?? null),
    submitted_at: history.findLast(step => step.status === 'SUBMITTED')?.at ?? null,
    reviewed_at: review?.at ?? null,
    documents_count: documents.length,
    documents: documents.map(document => ({
      id: document.id,
      document_type: document.documentType,
      side: document.side,
      file_name: document.fileName,
      mime_type: document.mimeType,
      file_url: document.fileUrl,
      notes: document.notes,
    })),
    review_notes: notes,
    review_notes_history: notes,
    status_history: history.map(({ status, note, personId, at }, index) => ({
      from_status: history[index - 1]?.status ?? 'DRAFT',
      to_status: status,
      note,
      reason: note || null,
      changed_by: nameOf(world, personId),
      created_at: at,
    })),
  }
}

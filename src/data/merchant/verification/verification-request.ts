import { first, firstDate, firstMaps, firstText, type JsonMap, toMaps } from '@/core/read/read'
import type { MerchantVerificationSummaryModel } from '@/data/organizations/models/organization'

function readDocument(map: JsonMap) {
  return {
    id: firstText(map, 'id', 'document_id'),
    documentType: firstText(map, 'document_type', 'type'),
    fileName: firstText(map, 'file_name', 'name', 'original_name'),
    fileUrl: firstText(map, 'file_url', 'url', 'download_url'),
    mimeType: firstText(map, 'mime_type'),
    notes: firstText(map, 'notes', 'description'),
  }
}

const readEntry = (map: JsonMap) => ({
  fromStatus: firstText(map, 'from_status'),
  toStatus: firstText(map, 'to_status'),
  noteType: firstText(map, 'note_type'),
  note: firstText(map, 'note', 'notes'),
  createdAt: firstDate(map, 'created_at'),
})

export type MerchantVerificationRequestModel = ReturnType<typeof readRequest>

function readRequest(map: JsonMap) {
  return {
    id: firstText(map, 'id', 'request_id'),
    status: firstText(map, 'status', 'verification_status', 'request_status'),
    reviewSummary: firstText(map, 'review_summary', 'admin_note') || null,
    submittedAt: firstDate(map, 'submitted_at', 'created_at'),
    reviewedAt: firstDate(map, 'reviewed_at', 'updated_at'),
    documents: toMaps(first(map, 'documents', 'verification_documents', 'attachments', 'files')).map(readDocument),
    reviewNotes: firstMaps(map, 'review_notes', 'admin_notes', 'notes_history').map(readEntry),
    statusHistory: firstMaps(map, 'status_history', 'history', 'timeline').map(readEntry),
  }
}

function fromSummary(summary: MerchantVerificationSummaryModel): MerchantVerificationRequestModel {
  const { id, status, reviewSummary, submittedAt, reviewedAt } = summary
  return { id, status, reviewSummary, submittedAt, reviewedAt, documents: [], reviewNotes: [], statusHistory: [] }
}

export const MerchantVerificationRequestModel = { fromMap: readRequest, fromSummary }

import { firstCode, firstDate, firstText, type JsonMap } from '@/core/read/read'

export type AuditEntry = ReturnType<typeof readEntry>

function readEntry(raw: JsonMap) {
  return {
    id: firstText(raw, 'id', 'publicId'),
    action: firstText(raw, 'action', 'actionCode'),
    entityType: firstText(raw, 'entityType'),
    entityId: firstText(raw, 'entityId'),
    actorName: firstText(raw, 'actorName', 'metadata.actorSnapshot.name'),
    actorRole: firstText(raw, 'actorRole'),
    providerName: firstText(raw, 'providerName'),
    branchName: firstText(raw, 'branchName'),
    result: firstCode(raw, 'result'),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AuditEntry = { fromMap: readEntry }

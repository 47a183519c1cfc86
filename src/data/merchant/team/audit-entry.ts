import { firstText, type JsonMap, toDate } from '@/core/read/read'
import { formatDate } from '@/core/time/time'
import { auditActionLabel, auditEntityLabel } from '@/data/organizations/audit-labels'

export type StoreAuditEntry = ReturnType<typeof readEntry>

function readEntry(entry: JsonMap, position: number) {
  const entity = firstText(entry, 'entity_type', 'entity')
  const time = firstText(entry, 'created_at', 'processed_at')
  const date = toDate(time)
  return {
    // The log grows while it is read, so a place in it names no entry.
    key: firstText(entry, 'id') || position,
    action: auditActionLabel(firstText(entry, 'action_code', 'action')) || 'عملية',
    entity: auditEntityLabel(entity),
    actor: firstText(entry, 'actor_name', 'username', 'actor_user_id'),
    time: date ? formatDate(date, 'yyyy-MM-dd HH:mm') : time,
  }
}

export const StoreAuditEntry = { fromMap: readEntry }

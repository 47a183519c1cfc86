import { plainText } from '@/core/format/plain-text'
import { lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'
import type { AuditEntry } from './audit-entry'
import {
  actionPhrase,
  actorTypeFrom,
  actorTypeLabels,
  categoryForAction,
  entityLabel,
  severityForAction,
} from './audit-rules'

const resultLabels: Record<string, string> = { SUCCESS: 'ناجحة', FAILED: 'فاشلة', '': 'غير محددة' }

const joined = (between: string, ...texts: string[]) => texts.filter(Boolean).join(between)

/** An entry with all that follows from it, worked out once so that filtering only compares. */
export type AuditRecord = ReturnType<typeof describeAudit>

export function describeAudit(entry: AuditEntry) {
  const { metadata, raw, createdAt, ...texts } = entry
  const actorType = actorTypeFrom(entry)
  const phrase = actionPhrase(entry)
  const kind = entityLabel(entry.entityType)
  return {
    ...entry,
    kind,
    actorType,
    phrase,
    category: categoryForAction(entry),
    severity: severityForAction(entry),
    title: entry.message || `${entry.actorName || 'مستخدم'} ${phrase}`,
    actorLabel: `${entry.actorName || 'مستخدم غير محدد'} • ${actorTypeLabels[actorType]}`,
    timeLabel: createdAt ? formatDate(createdAt, 'yyyy-MM-dd • HH:mm') : '-',
    locationLabel: joined(' / ', entry.governorate, entry.city, entry.district),
    entityLabel: joined(' #', kind, entry.entityId),
    durationLabel: entry.duration && `${entry.duration} ms`,
    endpointLabel: joined(' ', entry.method, entry.path),
    resultLabel: lookUp(resultLabels, entry.result) ?? entry.result,
    searchText: joined(
      ' ',
      ...Object.values(texts),
      actorType,
      phrase,
      kind,
      ...Object.values(metadata).map(plainText),
    ).toLowerCase(),
  }
}

/** The newest first; what has no time comes last. */
export const auditRecordsOf = (entries: readonly AuditEntry[]) =>
  entries
    .map((entry, place) => ({ ...describeAudit(entry), id: entry.id || `at-${place}` }))
    .sort((one, other) => Number(other.createdAt) - Number(one.createdAt))

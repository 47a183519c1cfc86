import { plainText } from '@/core/format/plain-text'
import type { AuditRecord } from '@/data/admin/audit/audit-record'
import { actorTypeLabels } from '@/data/admin/audit/audit-rules'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts } from '@/ui/layout/app-facts'
import { Code } from '@/ui/text/code'
import { isolate } from '@/ui/text/isolate'
import { SeverityBadge, severityLook } from './severity'

const code = (text: string) => text && <Code>{text}</Code>

export function AuditDetailsSheet({ record, answer }: { record: AuditRecord } & Asked<void>) {
  const metadata = Object.entries(record.metadata)
  return (
    <AppDialog kind="sheet" wide title={record.title} onDismiss={() => answer()}>
      <div className="mb-2 flex items-center justify-between gap-2 text-muted">
        {isolate(record.timeLabel)}
        <SeverityBadge severity={record.severity} />
      </div>
      <AppFacts
        blank="-"
        facts={[
          ['من قام بالعملية', record.actorLabel],
          ['نوع المستخدم', actorTypeLabels[record.actorType]],
          ['العملية', code(record.action)],
          ['المعنى', record.phrase],
          ['نتيجة العملية', record.resultLabel],
          ['رمز الاستجابة', record.statusCode],
          ['الطريقة والمسار', code(record.endpointLabel)],
          ['مدة التنفيذ', record.durationLabel],
          ['الكيان', record.entityLabel],
          ['المتجر / الورشة', record.providerName],
          ['الفرع', record.branchName],
          ['الموقع', record.locationLabel],
          ['الأولوية', severityLook(record.severity).label],
          ['عنوان IP', record.ipAddress],
          ['الجهاز / المتصفح', record.userAgent],
        ]}
      />
      {metadata.length > 0 && (
        <AppPanel title="بيانات إضافية" className="mt-3">
          {metadata.map(([key, value]) => (
            <p key={key} dir="ltr">
              <Code>{`${key}: ${plainText(value)}`}</Code>
            </p>
          ))}
        </AppPanel>
      )}
    </AppDialog>
  )
}

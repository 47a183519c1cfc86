import { formatDate } from '@/core/time/time'
import type { MerchantVerificationRequestModel } from '@/data/merchant/verification/verification-request'
import { currentStatus, readinessItems, type VerificationBundle } from '@/data/merchant/verification/verification-rules'
import { verificationStatus } from '@/data/organizations/verification-labels'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import DoneIcon from '~icons/material-symbols/check-circle-rounded'
import OpenIcon from '~icons/material-symbols/error-outline-rounded'

const descriptions: Record<string, string> = {
  APPROVED: 'تم اعتماد المتجر. يمكن عرض المنتجات واستقبال الطلبات حسب إعدادات المتجر والصلاحيات.',
  PENDING_REVIEW: 'طلب الاعتماد قيد مراجعة الإدارة. يمكنك متابعة الملاحظات ورفع المستندات المطلوبة.',
  DOCUMENTS_REQUIRED: 'الإدارة تحتاج مستندات أو بيانات إضافية. أضف المطلوب ثم انتظر إعادة المراجعة.',
  REJECTED: 'تم رفض الطلب السابق. يمكنك تصحيح البيانات وإرسال طلب جديد.',
  SUSPENDED: 'تم تعليق الاعتماد. راجع ملاحظات الإدارة قبل محاولة الإرسال مجددًا.',
}

const timeOf = (time?: Date | null) => (time ? formatDate(time, 'yyyy/MM/dd HH:mm') : undefined)
const statusLabel = (status: string) => verificationStatus(status).label

export function OverviewCard({ bundle }: { bundle: VerificationBundle }) {
  const { organization, request, summary } = bundle
  const { normalized, label, tone } = currentStatus(bundle)
  const items = readinessItems(bundle)
  const required = items.filter(item => item.required)
  const percent = Math.round((items.filter(item => item.done).length / items.length) * 100)
  // A suspended store's request may still tell why it was approved.
  const isOwnNote = verificationStatus((request ?? summary)?.status ?? '').normalized === normalized
  const note = isOwnNote && (request?.reviewSummary ?? summary?.reviewSummary)?.trim()
  return (
    <AppPanel
      title={organization.isVerified ? 'المتجر موثق ومعتمد' : `حالة الاعتماد: ${label}`}
      trailing={<AppCardStatus label={label} tone={tone} />}
      edge={tone}
      stack
    >
      <p>{descriptions[normalized] ?? 'أكمل بيانات المتجر والمستندات الأساسية ثم أرسل طلب الاعتماد للإدارة.'}</p>
      {note && <AppNotice>{`ملاحظة الإدارة: ${note}`}</AppNotice>}
      <div className="grid gap-1 text-sm text-muted">
        <AppProgressBar label="جاهزية ملف الاعتماد" value={percent} />
        <p>
          {isolate(
            `جاهزية ملف الاعتماد: ${percent}% • المتطلبات الأساسية: ${required.filter(item => item.done).length}/${required.length}`,
          )}
        </p>
        <AppFacts
          dense
          facts={[
            ifAny('تاريخ الإرسال', timeOf(request?.submittedAt ?? summary?.submittedAt)),
            ifAny('تاريخ المراجعة', timeOf(request?.reviewedAt ?? summary?.reviewedAt)),
          ]}
        />
      </div>
    </AppPanel>
  )
}

export function ReadinessChecklist({ bundle }: { bundle: VerificationBundle }) {
  return (
    <AppPanel title="متطلبات الاعتماد" subtitle="هذه القائمة تساعدك على معرفة ما يحتاجه المتجر قبل إرسال طلب الاعتماد.">
      <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,19rem),1fr))] gap-x-8">
        {readinessItems(bundle).map(({ title, detail, done, required }) => (
          <AppTile
            key={title}
            title={title}
            text={detail}
            leading={
              <span role="img" aria-label={done ? 'مكتمل' : 'غير مكتمل'}>
                <AppIconContainer size="size-9" icon={done ? DoneIcon : OpenIcon} tone={done ? 'success' : 'warning'} />
              </span>
            }
            trailing={required && <AppCardStatus label="مطلوب" tone={done ? 'neutral' : 'error'} />}
          />
        ))}
      </div>
    </AppPanel>
  )
}

export function HistoryPanel({ request }: { request: MerchantVerificationRequestModel }) {
  const changes = request.statusHistory.map(({ fromStatus, toStatus, note, createdAt }) => ({
    title: `${statusLabel(fromStatus)} ← ${statusLabel(toStatus)}`,
    note,
    time: timeOf(createdAt),
    failed: verificationStatus(toStatus).tone === 'error',
  }))
  const notes = request.reviewNotes.map(({ noteType, note, createdAt }) => ({
    title: noteType ? statusLabel(noteType) : 'ملاحظة',
    note,
    time: timeOf(createdAt),
    failed: verificationStatus(noteType).tone === 'error',
  }))
  const parts = [
    { title: 'تغييرات الحالة', steps: changes },
    { title: 'ملاحظات الإدارة', steps: notes },
  ].filter(part => part.steps.length)
  return (
    <AppPanel title="سجل المراجعة وملاحظات الإدارة" stack>
      {parts.length === 0 && <p className="text-muted">لا يوجد سجل مراجعة حتى الآن.</p>}
      {parts.map(({ title, steps }) => (
        <section key={title}>
          <h3 className="font-bold">{title}</h3>
          <AppTimeline steps={steps} />
        </section>
      ))}
    </AppPanel>
  )
}

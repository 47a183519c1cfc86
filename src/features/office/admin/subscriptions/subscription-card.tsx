import { ApiEndpoints } from '@/core/http/api-endpoints'
import { formatDay } from '@/core/time/dates'
import { adminSubscriptionsQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { twinOf } from '@/data/admin/subscriptions/subscription-rows'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { queryClient } from '@/data/query/query-client'
import { planMoney, subscriptionStatusLabel } from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { confirm } from '@/ui/dialogs/confirm'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import ProofIcon from '~icons/material-symbols/image-search-rounded'
import { remainingSubscriptionTime, stateOf, waitsForDecision } from './subscription-lists'
import type { Reviews } from './use-subscriptions'

type Row = MerchantSubscriptionModel

const tones = {
  active: 'success',
  pending: 'warning',
  rejected: 'error',
  expired: 'neutral',
  other: 'primary',
} as const
const typeLabels: Record<string, string> = { MERCHANT: 'متجر', WORKSHOP: 'ورشة', WAREHOUSE: 'مستودع' }

export const subscriptionTone = (row: Row) => tones[stateOf(row)]
export const organizationTypeLabel = ({ organizationType: type }: Row) => typeLabels[type.toUpperCase()] ?? type

const hasProof = (row: Row) => Boolean(row.proofDataUrl || row.proofFileUrl || row.proofFileName)
/** It costs something, and nothing shows that this was paid. */
const isUnproven = (row: Row) => row.amount > 0 && !hasProof(row)

const mayBeUnpaid = ({ currency, amount, organizationName }: Row) =>
  confirm({
    title: 'لا يوجد سند دفع',
    message: `لم ترسل «${organizationName}» سندًا بمبلغ ${planMoney(currency, amount)}. هل وصل المبلغ؟`,
    confirmLabel: 'نعم، وصل المبلغ',
    cancelLabel: 'ليس بعد',
  })

const mayBePaidTwice = ({ proofReference }: Row, twin: Row) =>
  confirm({
    title: 'السند نفسه لاشتراك آخر',
    message: `رقم العملية ${proofReference} مسجل أيضًا لاشتراك «${twin.organizationName}»: ${twin.planName}. هل وصل مبلغ جديد؟`,
    confirmLabel: 'نعم، وصل المبلغ',
    cancelLabel: 'ليس بعد',
  })

interface SubscriptionCardProps {
  row: Row
  /** Its provider cannot work until it is decided. */
  isUrgent: boolean
  reviews: Reviews
  /** Nothing folded away, where there is room for it. */
  whole?: boolean
}

export function SubscriptionCard({ row, isUrgent, reviews, whole }: SubscriptionCardProps) {
  const mayDecide = useAuth(mayPayOut)
  const awaitsDecision = mayDecide && waitsForDecision(row)
  return (
    <AppCard
      label={`${row.organizationName}: ${row.planName}`}
      edge={row.isPending ? 'warning' : undefined}
      padding="px-4 py-3"
      className="flex flex-col gap-2"
    >
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 className="font-bold">{isolate(row.organizationName)}</h3>
          <p className="text-sm text-muted">{isolate(row.planName)}</p>
        </div>
        <AppCardStatus label={subscriptionStatusLabel(row.status)} tone={subscriptionTone(row)} />
      </div>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <div className="min-w-0 flex-[1_1_7rem]">
          <b className="block">{isolate(planMoney(row.currency, row.amount))}</b>
          {row.proofReference && <p className="text-sm text-muted">{isolate(row.proofReference)}</p>}
        </div>
        {hasProof(row) ? (
          <AppButton small outlined icon={ProofIcon} label="معاينة السند" onPress={() => openProof(row)} />
        ) : (
          isUnproven(row) && awaitsDecision && <b className="text-sm text-danger">لا يوجد سند دفع</b>
        )}
      </div>
      {isUrgent && (
        <p className="text-sm font-bold text-danger">لا توجد باقة سارية: الحساب متوقف عن العمل حتى قرارك.</p>
      )}
      {awaitsDecision && <Decision row={row} {...reviews.of(row)} />}
      {whole ? (
        <Particulars row={row} isUrgent={isUrgent} />
      ) : (
        <details className="text-sm">
          <summary className="cursor-pointer py-2 font-bold text-primary-ink">
            {row.endsAt ? `المتبقي: ${remainingSubscriptionTime(row.endsAt)}` : 'التفاصيل'}
          </summary>
          <Particulars row={row} isUrgent={isUrgent} />
        </details>
      )}
    </AppCard>
  )
}

function Particulars({ row, isUrgent }: { row: Row; isUrgent: boolean }) {
  const isYearly = row.billingPeriod === 'YEARLY'
  return (
    <div className="grid grid-cols-1 gap-2">
      <div className="flex flex-wrap gap-1.5">
        {row.isUpgradeRequest && <AppCardStatus label="طلب ترقية" tone="primary" />}
        <AppCardStatus label={isYearly ? 'سنوي' : 'شهري'} tone="primary" />
        {row.revenuePosted && <AppCardStatus label="مرحّل للنظام" tone="success" />}
      </div>
      <AppFacts
        dense
        facts={[
          ['النوع', organizationTypeLabel(row)],
          ['سعر الباقة', planMoney(row.currency, row.amount)],
          ['نوع الباقة', isYearly ? 'سنوية' : 'شهرية'],
          row.startsAt && ['بدأ الاشتراك', formatDay(row.startsAt)],
          ifAny('المرسل', row.senderName),
          ifAny('الهاتف', row.senderPhone),
          ifAny('رقم العملية', row.proofReference),
          ifAny('ملف السند', row.proofFileName),
          row.isUpgradeRequest && ifAny('من الباقة', row.previousPlanName),
          row.endsAt && ['تاريخ الانتهاء', formatDay(row.endsAt)],
          row.endsAt && ['المتبقي', remainingSubscriptionTime(row.endsAt)],
        ]}
      />
      <div className="rounded-field bg-sunken px-3 py-2 text-xs">
        <p>{isolate(statusNote(row, isUrgent))}</p>
        <p className="text-muted">{isolate(revenueNote(row))}</p>
      </div>
      {row.features.length > 0 && (
        <details className="text-sm">
          <summary className="cursor-pointer py-2 font-bold text-primary-ink">الميزات المفعلة في هذه الباقة</summary>
          <AppCardStatusList items={row.features.slice(0, 8).map(label => ({ label }))} />
        </details>
      )}
    </div>
  )
}

function Decision({ row, note, underWay, decide }: { row: Row } & ReturnType<Reviews['of']>) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <AppTextField label="ملاحظة المراجعة" {...note} readOnly={Boolean(underWay)} />
      <div className="flex flex-wrap gap-2">
        <AppButton
          small
          icon={CheckIcon}
          label={row.isUpgradeRequest ? 'اعتماد الترقية' : 'اعتماد الاشتراك'}
          busy={underWay === 'approve'}
          disabled={underWay === 'reject'}
          onPress={async () => {
            const twin = twinOf(row, queryClient.getQueryData(adminSubscriptionsQuery().queryKey) ?? [])
            if (isUnproven(row) && !(await mayBeUnpaid(row))) return
            if (!twin || (await mayBePaidTwice(row, twin))) decide('approve')
          }}
        />
        <AppButton
          small
          outlined
          tone="danger"
          icon={CloseIcon}
          label="رفض"
          busy={underWay === 'reject'}
          disabled={underWay === 'approve'}
          onPress={() => decide('reject')}
        />
      </div>
    </div>
  )
}

function statusNote(row: Row, isUrgent: boolean) {
  switch (stateOf(row)) {
    case 'active':
      return `الحساب مفعل الآن. تظهر للتاجر/الورشة الميزات المرتبطة بهذه الباقة فقط حتى ${row.endsAt ? formatDay(row.endsAt) : 'تاريخ الانتهاء المحدد'}.`
    case 'pending':
      if (row.isInitialSignupRequest)
        return 'هذا هو الاشتراك الأول للمنشأة وهو جزء من طلب الاعتماد. راجع السند والوثائق من «طلبات الاعتماد»؛ عند اعتماد الحساب يصبح الاشتراك نشطًا تلقائيًا.'
      return row.isUpgradeRequest
        ? `طلب ترقية من ${row.previousPlanName || 'الباقة الحالية'} إلى ${row.planName}. ${isUrgent ? 'الباقة الحالية منتهية. عند الاعتماد' : 'الباقة الحالية تبقى فعالة حتى الاعتماد، ثم'} تبدأ الجديدة فورًا دون استرداد أو خصم للمبلغ السابق.`
        : 'بانتظار مراجعة سند الاشتراك من الإدارة. بعد الاعتماد سيتم تفعيل الحساب والميزات وترحيل مبلغ الاشتراك لرصيد النظام.'
    case 'rejected':
      return 'تم رفض الاشتراك. يمكن مراجعة سبب الرفض وطلب رفع سند جديد من صاحب الحساب.'
    case 'expired':
      return 'انتهت فترة الاشتراك. يحتاج صاحب الحساب إلى تجديد الاشتراك قبل تفعيل الميزات مرة أخرى.'
    case 'other':
      return 'حالة الاشتراك تحتاج متابعة من الإدارة.'
  }
}

function revenueNote(row: Row) {
  if (row.revenuePosted) return `تم ترحيل ${planMoney(row.currency, row.revenueAmount || row.amount)} إلى رصيد النظام.`
  return row.isPending ? 'لم يتم ترحيل المبلغ بعد لأن الاشتراك لم يعتمد.' : 'لم يتم تسجيل ترحيل مالي لهذا الاشتراك بعد.'
}

function openProof(row: Row) {
  const guessedType = row.proofDataUrl.startsWith('data:application/pdf') ? 'application/pdf' : 'image/jpeg'
  void showSecureFilePreview({
    title: `سند اشتراك ${row.organizationName}`,
    fileName: row.proofFileName,
    mimeType: row.proofMimeType || guessedType,
    dataUrl: row.proofDataUrl,
    fileUrl: row.proofFileUrl || ApiEndpoints.adminSubscriptionProof(row.id),
  })
}

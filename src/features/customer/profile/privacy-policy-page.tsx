import { formatDate } from '@/core/time/time'
import type { PrivacyPolicyModel } from '@/data/profile/account-models'
import { privacyPolicyQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import { isolate } from '@/ui/text/isolate'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'

const retentionLabels = new Map([
  ['orders_and_invoices', 'الطلبات والفواتير اللازمة للسجلات المالية وخدمة ما بعد البيع.'],
  ['payments_and_refunds', 'المدفوعات والاستردادات اللازمة للتسوية والمراجعة.'],
  ['security_and_audit_logs', 'سجلات الأمان والتدقيق اللازمة لمنع الاحتيال والتحقيق في الحوادث.'],
  ['support_returns_and_disputes', 'سجلات الدعم والإرجاع والنزاعات اللازمة لإكمال الحقوق والالتزامات.'],
])

const day = (time: Date | null) => (time ? formatDate(time, 'yyyy/MM/dd') : 'غير محدد')

export function PrivacyPolicyPage() {
  const page = usePageData(privacyPolicyQuery())
  return (
    <AppScaffold title="سياسة الخصوصية" onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر تحميل سياسة الخصوصية">
        {policy => (
          <div className="mx-auto grid max-w-3xl grid-cols-1 gap-3">
            <AppCommerceHero
              title={policy.title === 'سياسة الخصوصية' ? undefined : policy.title}
              subtitle={`الإصدار ${policy.version} • تاريخ النفاذ ${day(policy.effectiveAt)}`}
            />
            {policy.summary && <AppCard>{isolate(policy.summary)}</AppCard>}
            <AppCard>{policy.body.split('\n').map(policyLine)}</AppCard>
            <AppPanel stack title="الحذف والاحتفاظ">
              <p>{`فترة السماح قبل تنفيذ حذف الحساب: ${policy.deletionGraceDays} يومًا. بعض السجلات اللازمة لاستمرار الحقوق والالتزامات قد تُحفظ للمدة المطلوبة مع تقليل البيانات الشخصية.`}</p>
              <ul className="list-disc ps-5 text-muted empty:hidden">
                {policy.retainedRecordCategories.map(code => (
                  <li key={code}>{retentionLabels.get(code) ?? code.replaceAll('_', ' ')}</li>
                ))}
              </ul>
            </AppPanel>
            <Acceptance policy={policy} />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** The policy knows two kinds of heading, and no other markup. */
function policyLine(written: string, key: number) {
  const line = written.trim()
  if (!line) return <div key={key} className="h-3" />
  if (line.startsWith('# '))
    return (
      <h2 key={key} className="mb-4 text-xl font-bold">
        {isolate(line.slice(2))}
      </h2>
    )
  if (line.startsWith('## '))
    return (
      <h3 key={key} className="mt-4 mb-2 text-lg font-bold">
        {isolate(line.slice(3))}
      </h3>
    )
  return (
    <p key={key} className="mb-3 leading-relaxed">
      {isolate(line)}
    </p>
  )
}

function Acceptance({ policy: { accepted, acceptedAt, version } }: { policy: PrivacyPolicyModel }) {
  const accept = useAction(() => profileRepository.acceptPrivacyPolicy(version), {
    done: 'تم تسجيل قبول سياسة الخصوصية',
  })
  if (accepted)
    return (
      <AppNotice tone="success" icon={VerifiedIcon}>
        {`تم قبول هذه النسخة${acceptedAt ? ` في ${day(acceptedAt)}` : ''}`}
      </AppNotice>
    )
  return (
    <AppButton
      label={accept.busy ? 'جاري تسجيل القبول...' : 'أوافق على سياسة الخصوصية'}
      busy={accept.busy}
      onPress={() => accept.run()}
      className="sm:justify-self-end"
    />
  )
}

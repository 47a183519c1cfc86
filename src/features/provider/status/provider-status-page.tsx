import { useEffect } from 'react'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { localStorageService } from '@/core/storage/local-storage-service'
import { useAuth } from '@/data/auth/auth-controller'
import { providerStandingQuery } from '@/data/onboarding/onboarding-queries'
import { isUnderReview, takesDocuments } from '@/data/onboarding/provider-application'
import type { ProviderStanding } from '@/data/onboarding/provider-standing'
import { verificationStatus } from '@/data/organizations/verification-labels'
import {
  paymentIsKept,
  paymentKeptLabel,
  sendBetterReceipt,
  subscriptionStatusLabel,
} from '@/data/subscriptions/subscription-labels'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import { subscriptionRoute, workspaceFor } from './provider-routes'
import { statusText } from './status-text'
import { useMayApply } from './use-may-apply'

const merchant = {
  name: 'تاجر',
  title: 'حالة اعتماد التاجر',
  subscribe: 'الاشتراك في باقة التاجر وإرفاق السند',
  enter: 'الدخول إلى لوحة التاجر',
}
const words: Record<string, typeof merchant> = {
  WORKSHOP: {
    name: 'ورشة',
    title: 'حالة اعتماد الورشة',
    subscribe: 'الاشتراك في باقة الورشة وإرفاق السند',
    enter: 'الدخول إلى لوحة الورشة',
  },
  WAREHOUSE: { name: 'مستودع', title: 'حالة اعتماد المستودع', subscribe: '', enter: 'الدخول إلى لوحة المستودع' },
}

export function ProviderStatusPage({ organizationId = '' }: { organizationId?: string }) {
  const standing = usePageData(providerStandingQuery(organizationId))
  return (
    <AppScaffold title="حالة الاعتماد" bottomNavigation={false} onRefresh={standing.reload}>
      <div className="mx-auto grid max-w-3xl grid-cols-1 gap-4">
        <PageState of={standing}>
          {found =>
            found ? (
              <Standing standing={found} isSummary={found.isSummary} />
            ) : (
              <AppEmptyState
                title="لا يوجد طلب اعتماد مرتبط بهذا الحساب حتى الآن."
                message="إذا كنت تريد التسجيل كتاجر أو ورشة، ابدأ من بيانات المنشأة ثم أكمل الفروع والمستندات والاشتراك."
                actionLabel="بدء تسجيل تاجر أو ورشة"
                actionHref="/provider-onboarding/type"
              />
            )
          }
        </PageState>
      </div>
    </AppScaffold>
  )
}

function Standing({ standing, isSummary }: { standing: ProviderStanding; isSummary: boolean }) {
  const { application, code, subscription, closedSubscription, isReady, isPaymentKept } = standing
  const { name, title, enter } = words[application.type] ?? merchant
  const workspace = useAuth(auth => (application.isApproved ? workspaceFor(auth, application.type) : null))
  const mayApply = useMayApply()

  useEffect(() => {
    if (!isReady || !workspace) return
    const isHere = watchPage()
    Promise.allSettled([
      localStorageService.clearProviderRegistrationDraft(),
      localStorageService.clearProviderOnboardingDraft(),
    ]).then(() => isHere() && go(workspace, { replace: true }))
  }, [isReady, workspace])

  const approval = verificationStatus(code)
  const notes = new Set([
    ['REJECTED', 'DOCUMENTS_REQUIRED', 'SUSPENDED'].includes(code) && application.adminNote,
    closedSubscription?.reviewNote,
  ])
  return (
    <>
      <AppPanel title={title} edge={approval.tone} stack>
        <p role="status">{isolate(statusText(standing))}</p>
        {[...notes].map(note => note && <AppNotice key={note} tone="warning">{`ملاحظة الإدارة: ${note}`}</AppNotice>)}
        {isReady && subscription === 'active' && (
          <AppNotice tone="success">تم اعتماد الحساب والاشتراك. يتم فتح لوحة النشاط تلقائيًا.</AppNotice>
        )}
        <div className="flex flex-wrap gap-2 empty:hidden max-sm:*:grow">
          {mayApply && <NextSteps standing={standing} />}
          {code === 'SUSPENDED' && <AppButton label="تواصل مع الدعم" href="/help-center" />}
          {workspace && <AppButton outlined={!isReady} label={enter} href={workspace} />}
        </div>
        <div>
          <AppCardStatus tone="success" icon={SyncIcon} label="تحديث تلقائي للحالة" />
        </div>
      </AppPanel>
      {isPaymentKept && (
        <AppNotice tone="warning">
          {isUnderReview(code) &&
            'الاشتراك الأول وسند الدفع مرتبطان بطلب اعتماد الحساب نفسه. لا تحتاج إلى إرسال أو اعتماد ثانٍ. ستتحدث الصفحة تلقائيًا عند موافقة الإدارة. '}
          {paymentIsKept}
        </AppNotice>
      )}
      {closedSubscription?.status === 'REJECTED' && !isPaymentKept && (
        <AppNotice tone="warning">{sendBetterReceipt}</AppNotice>
      )}
      <AppCard>
        <AppFacts
          blank="-"
          facts={[
            ['الاسم التجاري', application.displayName],
            ['نوع الحساب', name],
            ['حالة الاعتماد', <AppCardStatus key="approval" label={approval.label} tone={approval.tone} />],
            subscription !== 'notNeeded' && ['حالة الاشتراك', <SubscriptionState key="plan" standing={standing} />],
            ['حالة المؤسسة', verificationStatus(application.status).label],
            !isSummary && ['عدد الفروع', String(application.branchesCount)],
            !isSummary && ['طلبات التوثيق', String(application.requestsCount)],
          ]}
        />
      </AppCard>
    </>
  )
}

function NextSteps({ standing: { application, nextStep, maySubscribe } }: { standing: ProviderStanding }) {
  const isUnfinished = nextStep !== null && nextStep !== 'documents' && nextStep !== 'subscription'
  if (isUnfinished) return <AppButton label="متابعة التسجيل" href={`/provider-onboarding/${nextStep}`} />
  return (
    <>
      {takesDocuments(application) && (
        <AppButton outlined={nextStep !== 'documents'} label="مستندات التوثيق" href="/provider-onboarding/documents" />
      )}
      {maySubscribe && (
        <AppButton
          outlined={nextStep !== 'subscription'}
          label={(words[application.type] ?? merchant).subscribe}
          href={subscriptionRoute(application)}
        />
      )}
    </>
  )
}

function SubscriptionState({ standing }: { standing: ProviderStanding }) {
  const { subscription, closedSubscription, isPaymentKept } = standing
  if (subscription === 'active') return <AppCardStatus tone="success" label={subscriptionStatusLabel('ACTIVE')} />
  if (subscription === 'pending') return <AppCardStatus tone="warning" label={subscriptionStatusLabel('PENDING')} />
  if (isPaymentKept) return <AppCardStatus tone="warning" label={paymentKeptLabel} />
  if (closedSubscription) {
    const status = closedSubscription.isActive ? 'EXPIRED' : closedSubscription.status
    return <AppCardStatus tone="error" label={subscriptionStatusLabel(status)} />
  }
  return <AppCardStatus tone="warning" label={subscription === 'unknown' ? 'تعذر التحقق الآن' : 'غير مكتمل'} />
}

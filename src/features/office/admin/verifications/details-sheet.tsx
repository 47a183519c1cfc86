import type { ReactNode } from 'react'
import { formatDate } from '@/core/time/time'
import {
  recoveredSubscriptionQuery,
  verificationDetailQuery,
} from '@/data/admin/verifications/admin-verifications-queries'
import {
  mapPageOf,
  type SubscriptionEvidence,
  type VerificationDetails,
} from '@/data/admin/verifications/verification-details'
import { paymentKeptLabel, planMoney } from '@/data/subscriptions/subscription-labels'
import { openExternal } from '@/platform/external-links'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import { useDecisionActions } from './decision-sheet'
import { DocumentCard, NoDocuments } from './documents'
import { statusLook, subscriptionLook, typeLabel } from './labels'

export function DetailsSheet({ requestId, answer }: { requestId: string } & Asked<void>) {
  const details = usePageData(verificationDetailQuery(requestId))
  const decisionActions = useDecisionActions(answer)
  const decisions = details.data ? decisionActions({ ...details.data, id: requestId }) : []
  return (
    <AppDialog
      kind="sheet"
      wide
      title={details.data?.title || 'تفاصيل الطلب'}
      onDismiss={() => answer()}
      actions={decisions.length > 0 && <AppActions actions={decisions} shown={3} />}
    >
      <PageState of={details}>{loaded => <Details details={loaded} />}</PageState>
    </AppDialog>
  )
}

function Details({ details }: { details: VerificationDetails }) {
  const { branches, documents, reviewNotes, history } = details
  return (
    <div className="grid grid-cols-1 gap-3">
      <p className="font-bold">{isolate(`حالة الطلب: ${statusLook(details.status).label}`)}</p>
      {details.status === 'SUSPENDED' && <AppNotice>يُرفع التعليق بزر «تفعيل» في «إدارة المتاجر والورش».</AppNotice>}
      <AppFacts
        dense
        blank="-"
        facts={[
          ['نوع المنشأة', typeLabel(details.organizationType)],
          ['الحالة', statusLook(details.organizationStatus).label],
          ifAny('مقدم الطلب', details.applicant),
          ifAny('الهاتف', details.phone),
          ['ملاحظات مقدم الطلب', details.notes],
        ]}
      />
      <Section title="الفروع والمواقع" count={branches.length}>
        {branches.length ? branches.map(branchLocation) : <Nothing>لا توجد بيانات فروع أو مواقع مرفقة.</Nothing>}
      </Section>
      <SubscriptionSection details={details} />
      <Section title="مستندات الاعتماد" count={documents.length}>
        {!documents.length && <NoDocuments />}
        {documents.map((paper, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: documents need not have identifiers, and the cards have no state
          <DocumentCard key={place} paper={paper} />
        ))}
      </Section>
      <Section title="ملاحظات المراجعة" count={reviewNotes.length}>
        {reviewNotes.length ? (
          <AppTimeline
            steps={reviewNotes.map(note => ({
              title: note.text,
              note: `${statusLook(note.type).label} • ${note.actor}`,
            }))}
          />
        ) : (
          <Nothing>لا توجد ملاحظات مراجعة.</Nothing>
        )}
      </Section>
      <Section title="سجل الحالات" count={history.length}>
        {history.length ? (
          <AppTimeline
            steps={history.map(({ from, to, reason, by }) => ({
              title: `${statusLook(from).label} ← ${statusLook(to).label}`,
              note: `${reason} • ${by}`,
              failed: to === 'REJECTED' || to === 'SUSPENDED',
            }))}
          />
        ) : (
          <Nothing>لا يوجد سجل حالات.</Nothing>
        )}
      </Section>
    </div>
  )
}

function Section({ title, count, children }: { title: string; count?: number; children: ReactNode }) {
  return (
    <AppPanel title={title} trailing={count !== undefined && <AppCardStatus tone="primary" label={count} />}>
      <div className="grid grid-cols-1 gap-2">{children}</div>
    </AppPanel>
  )
}

const Nothing = ({ children }: { children: string }) => <p className="text-muted">{children}</p>

function branchLocation(branch: VerificationDetails['branches'][number], place: number) {
  // The applicant typed this link; only kinds that cannot run anything here are opened.
  const openMap = () =>
    openExternal(mapPageOf(branch.mapUrl)) || showSnack(`تعذر فتح الرابط: ${branch.mapUrl}`, { tone: 'danger' })
  return (
    <div key={place}>
      <div className="flex items-center justify-between gap-2 font-bold wrap-anywhere">
        {isolate(branch.name)}
        {branch.mapUrl && <AppIconButton small icon={MapIcon} label="فتح الخريطة" onPress={openMap} />}
      </div>
      <AppFacts
        dense
        blank="-"
        facts={[
          ['المحافظة/المدينة', branch.city],
          ['المديرية', branch.district],
          ['المنطقة', branch.area],
          ['العنوان', branch.address],
          ['الإحداثيات', branch.coordinates],
        ]}
      />
    </div>
  )
}

function SubscriptionSection({ details }: { details: VerificationDetails }) {
  const recovered = usePageData(recoveredSubscriptionQuery(details))
  const data = details.subscription ?? recovered.data
  return (
    <Section title="الاشتراك وسند الدفع" count={data === undefined ? undefined : Number(data !== null)}>
      <PageState of={{ ...recovered, data }} loading={<AppLoadingState />}>
        {subscription =>
          subscription ? (
            <SubscriptionReviewCard subscription={subscription} />
          ) : (
            <Nothing>
              لا يوجد اشتراك أو سند دفع مسجل لهذه المنشأة حتى الآن. إذا تم رفع السند للتو، أغلق التفاصيل وافتحها مرة
              أخرى لإجراء مزامنة مباشرة.
            </Nothing>
          )
        }
      </PageState>
    </Section>
  )
}

function SubscriptionReviewCard({ subscription }: { subscription: SubscriptionEvidence }) {
  const { label, tone } = subscription.isPaymentKept
    ? { label: paymentKeptLabel, tone: 'warning' as const }
    : subscriptionLook(subscription.status)
  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-2 font-bold wrap-anywhere">
        {isolate(subscription.planName)}
        <span className="text-sm font-normal text-muted">
          حالة الاشتراك: <AppCardStatus label={label} tone={tone} />
        </span>
      </div>
      <AppFacts
        dense
        blank="-"
        facts={[
          ['قيمة الاشتراك', planMoney(subscription.currency, subscription.amount)],
          ['رقم الحوالة', subscription.reference],
          ['اسم المرسل', subscription.senderName],
          ['هاتف المرسل', subscription.senderPhone],
          ['بداية الاشتراك', formatDate(subscription.startsAt, 'yyyy-MM-dd')],
          ['نهاية الاشتراك', formatDate(subscription.endsAt, 'yyyy-MM-dd')],
        ]}
      />
      {subscription.proof ? (
        <DocumentCard paper={subscription.proof} />
      ) : (
        <AppNotice tone="warning">لا يوجد سند دفع واضح. اطلب من التاجر أو الورشة رفع السند قبل الاعتماد.</AppNotice>
      )}
    </>
  )
}

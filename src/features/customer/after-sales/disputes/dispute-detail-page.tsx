import { useMemo } from 'react'
import { formatMoney } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import { disputeDetailQuery } from '@/data/after-sales/after-sales-queries'
import { decisionLabel, disputeReasonLabel, priorityLabel } from '@/data/after-sales/case-labels'
import type { CustomerDisputeModel } from '@/data/after-sales/dispute-models'
import { ChatContext } from '@/shell/chat/chat-column'
import { MessageList } from '@/shell/chat/message-list'
import { AttachedFiles, fileOf } from '@/shell/files/attached-files'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import { CaseStatus, OverdueNotice, TwoStacks } from '../case-parts'
import { useEvidence } from '../evidence'
import { ActionsCard, ReplyCard } from './dispute-actions'

type DisputeProps = { dispute: CustomerDisputeModel }

export function CustomerDisputeDetailPage({ id }: { id: string }) {
  const detail = usePageData(disputeDetailQuery(id))
  const evidence = useEvidence('DISPUTE_MESSAGE_DRAFT', id)
  const { draftKey } = evidence
  const chat = useMemo(() => ({ draftKey, composer: { current: draftKey } }), [draftKey])
  return (
    <AppScaffold title="تفاصيل النزاع" onRefresh={detail.reload}>
      <PageState of={detail} errorTitle="تعذر تحميل النزاع">
        {dispute => (
          <TwoStacks
            first={
              <>
                <Header dispute={dispute} />
                <DecisionCard dispute={dispute} />
                <DescriptionCard dispute={dispute} />
              </>
            }
            second={
              <ChatContext.Provider value={chat}>
                <Conversation dispute={dispute} />
                {dispute.canReply && <ReplyCard dispute={dispute} evidence={evidence} />}
                <ActionsCard dispute={dispute} evidence={evidence} />
              </ChatContext.Provider>
            }
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

const Header = ({ dispute }: DisputeProps) => (
  <AppPanel
    icon={GavelIcon}
    title={disputeReasonLabel(dispute.subject) || 'نزاع عميل'}
    trailing={<CaseStatus of={dispute} />}
  >
    <AppFacts
      dense
      facts={[
        ['الطلب', dispute.orderNumber],
        ['المتجر', dispute.organizationName],
        ['الأولوية', priorityLabel(dispute.priority)],
      ]}
    />
  </AppPanel>
)

function DecisionCard({ dispute }: DisputeProps) {
  const decision = `${decisionLabel(dispute.decision)} ${dispute.decisionNote}`.trim()
  const none = dispute.canReply ? 'لم يصدر قرار نهائي بعد. سيتم إشعارك عند تحديث النزاع.' : 'انتهى النزاع دون قرار.'
  return (
    <AppPanel title="قرار الإدارة">
      <p className={decision ? 'whitespace-pre-line' : 'text-sm text-muted'}>{isolate(decision || none)}</p>
      {dispute.refundAmount > 0 && <AppFacts facts={[['يعود إليك', formatMoney(dispute.refundAmount, 'YER')]]} />}
    </AppPanel>
  )
}

const DescriptionCard = ({ dispute }: DisputeProps) => (
  <AppPanel stack title="تفاصيل المشكلة">
    <p className="whitespace-pre-line">{isolate(dispute.description)}</p>
    {dispute.merchantResponse && <AppFacts facts={[ifAny('رد التاجر', dispute.merchantResponse)]} />}
    {dispute.slaBreached && (
      <OverdueNotice title="تجاوزت مدة المعالجة المحددة" text="يمكنك تصعيد النزاع إلى الإدارة." />
    )}
    <AttachedFiles names={dispute.attachments} />
  </AppPanel>
)

function Conversation({ dispute }: DisputeProps) {
  const messages = dispute.messages.map((one, index) => ({
    id: one.id || `at-${index}`,
    mine: one.fromCustomer,
    sender: one.senderName,
    text: one.message,
    time: one.createdAt && formatDate(one.createdAt, 'yyyy/MM/dd HH:mm'),
    files: one.attachments.map(fileOf),
  }))
  return (
    <AppPanel title="محادثة النزاع">
      {/* Of one height, so that a message that was sent does not move the button under the finger. */}
      <MessageList messages={messages} className="h-80 rounded-field" />
    </AppPanel>
  )
}

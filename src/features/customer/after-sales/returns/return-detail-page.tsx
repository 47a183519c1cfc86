import { formatMoney } from '@/core/format/number'
import { customerReturnDetailQuery } from '@/data/after-sales/after-sales-queries'
import { afterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { actorLabel, caseTone, decisionLabel, returnStatusLabel, returnTermFacts } from '@/data/after-sales/case-labels'
import type { CustomerReturnRequestModel } from '@/data/after-sales/return-models'
import { orderRoutes } from '@/features/customer/orders/order-routes'
import { AttachedFiles } from '@/shell/files/attached-files'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { minLength } from '@/ui/fields/checks'
import { AppFacts, type Fact, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import EscalateIcon from '~icons/material-symbols/trending-up-rounded'
import { CaseStatus, OverdueNotice, TwoStacks } from '../case-parts'

type RequestProps = { request: CustomerReturnRequestModel }

export function CustomerReturnDetailPage({ id }: { id: string }) {
  const detail = usePageData(customerReturnDetailQuery(id))
  return (
    <AppScaffold title="تفاصيل طلب الإرجاع" onRefresh={detail.reload}>
      <PageState of={detail}>
        {request => (
          <TwoStacks
            first={
              <>
                <Header request={request} />
                <Answers request={request} />
                <Items request={request} />
              </>
            }
            second={
              <>
                <History request={request} />
                <div className="flex flex-wrap gap-2">
                  <AppButton
                    outlined
                    icon={ReceiptIcon}
                    label="تفاصيل الطلب"
                    href={orderRoutes.detail(request.orderId)}
                  />
                  {request.canEscalate && (
                    <AppButton icon={EscalateIcon} label="تصعيد للإدارة" onPress={() => escalate(request.publicId)} />
                  )}
                </div>
              </>
            }
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

const escalate = (publicId: string) =>
  askReason({
    title: 'تصعيد طلب الإرجاع',
    label: 'سبب التصعيد',
    check: minLength(8),
    submitLabel: 'تصعيد',
    send: reason => afterSalesRepository.escalateReturn(publicId, reason),
    done: 'تم تصعيد الطلب إلى الإدارة',
  })

function Header({ request }: RequestProps) {
  return (
    <AppPanel stack icon={ReturnIcon} title={`الطلب ${request.orderNumber}`} trailing={<CaseStatus of={request} />}>
      <AppFacts
        facts={[
          ['المتجر', request.organizationName],
          ['السبب', request.reason],
          ...returnTermFacts(request),
          ...discountFacts(request),
          request.amount > 0 && ['المبلغ المطلوب', formatMoney(request.amount, request.currency)],
        ]}
      />
      <AttachedFiles names={request.attachments} />
      {request.slaBreached && <OverdueNotice title="تجاوزت مدة المعالجة" text="يحق لك التصعيد إلى الإدارة." />}
    </AppPanel>
  )
}

/** Why less comes back than the parts cost. */
const discountFacts = ({ amount, discount, currency }: CustomerReturnRequestModel): Fact[] =>
  discount > 0
    ? [
        ['قيمة القطع', formatMoney(amount + discount, currency)],
        ['نصيبها من خصم الطلب', formatMoney(-discount, currency)],
      ]
    : []

function Answers({ request: { merchantResponse, adminDecision, adminDecisionNote } }: RequestProps) {
  if (!merchantResponse && !adminDecisionNote) return null
  return (
    <AppPanel title="الردود والقرارات">
      <AppFacts facts={[ifAny('رد التاجر', merchantResponse), ifAny('قرار الإدارة', decisionLabel(adminDecision))]} />
      {adminDecisionNote && <p className="whitespace-pre-line">{isolate(adminDecisionNote)}</p>}
    </AppPanel>
  )
}

function Items({ request }: RequestProps) {
  return (
    <AppPanel title="العناصر">
      {request.items.map(item => (
        <AppTile
          key={item.id}
          title={item.title}
          text={`المطلوب: ${item.quantity} • المقبول: ${item.approvedQuantity} • المستلم: ${item.receivedQuantity}`}
          trailing={
            item.decision && <AppCardStatus label={decisionLabel(item.decision)} tone={caseTone(item.decision)} />
          }
        />
      ))}
    </AppPanel>
  )
}

function History({ request }: RequestProps) {
  const steps = request.timeline.map(event => ({
    title: event.title || returnStatusLabel(event.type),
    note: [actorLabel(event.actorType), event.description].filter(Boolean).join(': '),
    failed: event.type.endsWith('REJECTED'),
  }))
  return (
    <AppPanel title="سجل المعالجة">
      {steps.length ? <AppTimeline steps={steps} /> : <p className="text-muted">لا توجد أحداث إضافية بعد.</p>}
    </AppPanel>
  )
}

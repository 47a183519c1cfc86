import { disputeReasonLabel } from '@/data/after-sales/case-labels'
import { isInStage } from '@/data/after-sales/dispute-models'
import { merchantDisputesQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import type { CaseFilters } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import { merchantDisputeLabel, merchantPriorityLabel } from '@/data/merchant/after-sales/merchant-case-labels'
import type { MerchantCaseMessage, MerchantDisputeCase } from '@/data/merchant/after-sales/merchant-cases'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { AttachedFiles, fileOf } from '@/shell/files/attached-files'
import { FileCard } from '@/shell/files/file-card'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import { CaseTimeline, caseTime } from './case-parts'
import { decideDispute, replyToDispute, reviewDispute } from './dispute-steps'

interface DisputeSheetProps extends Asked<void> {
  opened: MerchantDisputeCase
  /** The filters of the list that it was opened from. */
  asked: CaseFilters
}

/** A reply shows in the open sheet. A new status closes it, since the dispute may have left the filtered list. */
export function DisputeSheet({ opened, asked, answer }: DisputeSheetProps) {
  const { id } = opened
  const dispute = usePageData(merchantDisputesQuery(asked)).data?.items.find(one => one.id === id) ?? opened
  const closeAfter = async (step: Promise<boolean>) => (await step) && answer()
  const steps = [
    { label: 'إضافة رد', onPress: () => replyToDispute(dispute) },
    { label: 'مراجعة', onPress: () => closeAfter(reviewDispute(dispute)) },
    { label: 'حل لصالح العميل', onPress: () => closeAfter(decideDispute(dispute, { accepts: true })) },
    { label: 'رفض المطالبة', danger: true, onPress: () => closeAfter(decideDispute(dispute, { accepts: false })) },
  ]
  // Whether an ended dispute takes another step is for the server to say, so its steps wait in a menu.
  const actions =
    useMay('merchant.orders.manage') &&
    (isInStage('ended', dispute.status) ? (
      <div className="flex w-full items-center justify-between gap-2">
        <p className="text-muted">انتهى هذا النزاع.</p>
        <AppActions actions={steps} shown={0} />
      </div>
    ) : (
      <div className="grid w-full grid-cols-2 gap-2 sm:grid-cols-4">
        {steps.map(({ danger, ...step }, index) => (
          <AppButton key={step.label} {...step} outlined={index > 0} tone={danger ? 'danger' : 'primary'} />
        ))}
      </div>
    ))
  return (
    <AppDialog kind="sheet" wide title="تفاصيل النزاع" onDismiss={() => answer()} actions={actions}>
      <div className="grid grid-cols-1 gap-3">
        <p className="text-lg font-bold">{isolate(disputeReasonLabel(dispute.subject))}</p>
        <AppFacts
          blank="-"
          facts={[
            ['الحالة', merchantDisputeLabel(dispute.status)],
            ['الأولوية', merchantPriorityLabel(dispute.priority)],
            ['العميل', dispute.customerName],
            ['الهاتف', dispute.customerPhone],
            ['رقم الطلب', dispute.orderNumber],
            ['الوصف', dispute.description],
            ifAny('قرار النزاع', dispute.resolutionNote),
            dispute.refundAmount > 0 && ['يعود إلى العميل', merchantMoney(dispute.refundAmount, 'YER')],
          ]}
        />
        <AppPanel title="المحادثة والمرفقات">
          <AttachedFiles names={dispute.attachments} />
          <ol className="divide-y divide-line">
            {dispute.messages.map(message => (
              <Message key={message.id} message={message} />
            ))}
          </ol>
          {!dispute.messages.length && <p className="text-muted">لا توجد رسائل مرتبطة بهذا النزاع.</p>}
        </AppPanel>
        <CaseTimeline title="سجل المعالجة" of={dispute} labelOf={merchantDisputeLabel} />
      </div>
    </AppDialog>
  )
}

const Message = ({ message }: { message: MerchantCaseMessage }) => (
  <li className="flex items-start gap-2 py-2">
    <div className="min-w-0 flex-1">
      <b className="text-sm">{isolate(message.senderName)}</b>
      <p className="whitespace-pre-line">{isolate(message.message)}</p>
      <p className="text-xs text-muted">{isolate(caseTime(message.createdAt))}</p>
      <div className="mt-2 grid grid-cols-1 gap-2 empty:hidden">
        {message.attachments.map(name => (
          <FileCard key={name} file={fileOf(name)} />
        ))}
      </div>
    </div>
    <AppCopyButton text={message.message} />
  </li>
)

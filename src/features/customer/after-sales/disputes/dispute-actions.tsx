import { afterSalesRepository } from '@/data/after-sales/after-sales-repository'
import type { CustomerDisputeModel } from '@/data/after-sales/dispute-models'
import { orderRoutes } from '@/features/customer/orders/order-routes'
import { changeChatDraft, useChatDraft } from '@/shell/chat/chat-drafts'
import { sendMessage, useCarrier, useSentMessages } from '@/shell/chat/outbox'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength } from '@/ui/fields/checks'
import { EvidenceField, type useEvidence } from '../evidence'

interface DisputeActionProps {
  dispute: CustomerDisputeModel
  /** The files attached in the reply card; an escalation takes them along too. */
  evidence: ReturnType<typeof useEvidence>
}

export function ReplyCard({ dispute, evidence }: DisputeActionProps) {
  const { draftKey } = evidence
  const { text, files } = useChatDraft(draftKey)
  const isSending = useSentMessages(draftKey).some(one => one.state === 'sending')
  useCarrier(draftKey, {
    failed: 'تعذر إرسال الرد: ',
    send: (reply, attached, stamp) =>
      afterSalesRepository.addDisputeMessage(
        dispute.publicId,
        reply,
        attached.map(file => file.id),
        stamp,
      ),
  })

  function send() {
    void sendMessage(draftKey, { text: text.trim(), files })
    changeChatDraft(draftKey, () => ({ text: '', files: [] }))
  }

  return (
    <AppPanel stack title="إضافة رد">
      <AppTextField
        label="اكتب ردك أو أضف توضيحًا"
        lines={3}
        value={text}
        onChange={typed => changeChatDraft(draftKey, () => ({ text: typed }))}
      />
      <EvidenceField of={evidence} label="إرفاق صورة أو PDF" />
      <AppButton
        label={isSending ? 'جاري الإرسال...' : 'إرسال الرد'}
        busy={isSending}
        disabled={evidence.busy || text.trim().length < 2}
        onPress={send}
        className="sm:justify-self-start"
      />
    </AppPanel>
  )
}

export function ActionsCard({ dispute, evidence }: DisputeActionProps) {
  const { publicId } = dispute
  const closing = useAction(() => afterSalesRepository.closeDispute(publicId), { lookIn: 'قائمة نزاعاتك' })

  async function close() {
    const message = 'هل تم حل المشكلة وتريد إغلاق النزاع؟'
    if (await confirm({ title: 'إغلاق النزاع', message, confirmLabel: 'إغلاق', cancelLabel: 'تراجع' }))
      await closing.run()
  }

  const escalate = () =>
    askReason({
      title: 'تصعيد النزاع للإدارة',
      label: 'سبب التصعيد',
      hint: 'وضّح لماذا لم يحل رد التاجر المشكلة...',
      check: minLength(8),
      submitLabel: 'تصعيد',
      send: reason => afterSalesRepository.escalateDispute(publicId, reason, evidence.ids),
      done: 'تم تصعيد النزاع إلى الإدارة',
      lookIn: 'قائمة نزاعاتك',
    })

  const reopen = () =>
    askReason({
      title: 'إعادة فتح النزاع',
      label: 'سبب إعادة الفتح',
      check: minLength(5),
      submitLabel: 'إعادة الفتح',
      send: reason => afterSalesRepository.reopenDispute(publicId, reason),
      lookIn: 'قائمة نزاعاتك',
    })

  return (
    <div className="grid grid-cols-2 gap-2 max-sm:*:px-2">
      <AppButton outlined label="تفاصيل الطلب" href={orderRoutes.detail(dispute.orderId)} />
      <AppCopyButton
        named
        outlined
        label="نسخ الملخص"
        text={`نزاع ${publicId} - الطلب ${dispute.orderNumber} - ${dispute.statusLabel}`}
      />
      {dispute.canEscalate && <AppButton outlined label="تصعيد للإدارة" disabled={evidence.busy} onPress={escalate} />}
      {dispute.canReply && (
        <AppButton
          outlined
          label={closing.busy ? 'جاري الإغلاق...' : 'إغلاق كمحلول'}
          busy={closing.busy}
          onPress={close}
        />
      )}
      {dispute.canReopen && <AppButton outlined label="إعادة فتح النزاع" onPress={reopen} />}
    </div>
  )
}

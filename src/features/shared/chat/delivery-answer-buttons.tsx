import { useRef } from 'react'
import { type DeliveryAnswer, ordersRepository } from '@/data/orders/orders-repository'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { askText } from '@/ui/dialogs/ask-text'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'

interface Issue {
  reason: string
  note: string
}

/** The customer's two answers to "has the order come?", on the order's page and in its conversation. */
export function DeliveryAnswerButtons({ orderId, isDisputed }: { orderId: string; isDisputed: boolean }) {
  // What was typed when an answer could not be sent stands there at the next attempt.
  const typed = useRef({ note: '', issue: { reason: 'لم يصلني الطلب', note: '' } })
  const answer = useAction(
    (_: 'received' | 'missing', given: DeliveryAnswer) => ordersRepository.respondDeliveryConfirmation(orderId, given),
    {
      done: (_, which) =>
        which === 'received' ? 'تم تأكيد استلام الطلب وإغلاق المحادثة' : 'تم فتح بلاغ عدم استلام وستتابعه خدمة العملاء',
    },
  )

  const confirmReceipt = async () => {
    const note = await askText({
      title: 'تأكيد استلام الطلب',
      label: 'ملاحظة اختيارية عن حالة الطلب',
      lines: 3,
      text: typed.current.note,
      confirmLabel: 'نعم، استلمت الطلب',
    })
    if (note === undefined) return
    typed.current.note = note
    answer.run('received', { confirmed: true, note })
  }
  const reportIssue = async () => {
    const issue = await ask(NotReceived, { typed: typed.current.issue })
    if (!issue) return
    typed.current.issue = issue
    answer.run('missing', { confirmed: false, ...issue })
  }

  return (
    <div className="flex flex-wrap gap-3 *:flex-1">
      <AppButton
        icon={CheckIcon}
        label={isDisputed ? 'نعم، وصل لاحقًا' : 'نعم، استلمت'}
        busy={answer.busyWith('received')}
        disabled={answer.busy}
        onPress={confirmReceipt}
      />
      {!isDisputed && (
        <AppButton
          outlined
          icon={SupportIcon}
          label="لا، لم أستلم"
          busy={answer.busyWith('missing')}
          disabled={answer.busy}
          onPress={reportIssue}
        />
      )}
    </div>
  )
}

function NotReceived({ typed, answer }: { typed: Issue } & Asked<Issue>) {
  const form = useFields({ ...typed }, { reason: text => !text.trim() && 'اكتب سبب عدم الاستلام' })
  return (
    <AppDialog
      kind="sheet"
      title="الإبلاغ عن عدم الاستلام"
      onDismiss={() => answer()}
      onSubmit={() => form.check() && answer(form.values)}
      actions={<AppButton type="submit" icon={SupportIcon} label="فتح بلاغ عدم استلام" />}
    >
      <div className="grid gap-4">
        <AppTextField label="سبب عدم الاستلام *" {...form.field('reason')} />
        <AppTextField label="تفاصيل تساعد فريق المتابعة" lines={3} {...form.field('note')} />
      </div>
    </AppDialog>
  )
}

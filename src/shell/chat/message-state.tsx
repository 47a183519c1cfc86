import { AppButton } from '@/ui/buttons/app-button'
import { isolate } from '@/ui/text/isolate'
import SentIcon from '~icons/material-symbols/check-rounded'
import ReadIcon from '~icons/material-symbols/done-all-rounded'
import SendingIcon from '~icons/material-symbols/schedule-outline-rounded'
import { dropMessage, editMessage, sendAgain } from './outbox'
import type { SentMessage } from './sent-messages'

const ticks = {
  sending: { icon: SendingIcon, label: 'قيد الإرسال', look: 'size-4' },
  sent: { icon: SentIcon, label: 'أُرسلت', look: 'size-4' },
  read: { icon: ReadIcon, label: 'مقروءة', look: 'size-4 text-info' },
}

export function MessageTick({ state }: { state: keyof typeof ticks }) {
  const { icon: Tick, label, look } = ticks[state]
  return <Tick role="img" aria-label={label} className={look} />
}

/** What became of a message that did not clearly arrive, and what its writer can do about it. */
export function FailedMessage({ draftKey, message }: { draftKey: string; message: SentMessage }) {
  const { state, stamp, reason = '' } = message
  const isRefused = state === 'refused'
  return (
    <div role="status" className="-mb-1 grid grid-cols-1 gap-1 border-t border-line pt-1.5 text-sm">
      <p className={isRefused ? 'text-danger' : 'text-muted'}>
        {isRefused ? isolate(reason) : 'لم يتأكد وصول الرسالة'}
      </p>
      <div className="flex flex-wrap gap-1">
        {isRefused ? (
          <AppButton small outlined label="تعديل الرسالة" onPress={() => editMessage(draftKey, message)} />
        ) : (
          <>
            <AppButton small outlined label="إعادة الإرسال" onPress={() => sendAgain(draftKey, stamp)} />
            <AppButton small tone="ghost" label="حذف" onPress={() => dropMessage(draftKey, stamp)} />
          </>
        )}
      </div>
    </div>
  )
}

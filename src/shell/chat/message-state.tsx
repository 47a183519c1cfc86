/*
 * Shows how far an own message has come: a tick while it is sending, sent or read, otherwise a
 * notice with buttons. Nothing is kept here. The buttons call the outbox with the conversation's
 * key, and the new state comes back through the props.
 */
import { useContext } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { isolate } from '@/ui/text/isolate'
import SentIcon from '~icons/material-symbols/check-rounded'
import ReadIcon from '~icons/material-symbols/done-all-rounded'
import SendingIcon from '~icons/material-symbols/schedule-outline-rounded'
import { ChatContext } from './chat-column'
import { dropMessage, editMessage, sendAgain } from './outbox'
import type { SentMessage } from './sent-messages'

/**
 * The keys are the states that `MessageTick` accepts. `read` is no state of a `SentMessage`; the
 * bubble derives it from its `read` flag.
 */
const ticks = {
  sending: { icon: SendingIcon, label: 'قيد الإرسال', look: 'size-4' },
  sent: { icon: SentIcon, label: 'أُرسلت', look: 'size-4' },
  read: { icon: ReadIcon, label: 'مقروءة', look: 'size-4 text-info' },
}

export function MessageTick({ state }: { state: keyof typeof ticks }) {
  const { icon: Tick, label, look } = ticks[state]
  return <Tick role="img" aria-label={label} className={look} />
}

/**
 * `refused` has no entry, because its own reason is shown instead.
 */
const troubles = {
  unconfirmed: 'لم يتأكد وصول الرسالة',
  unsent: 'لم تُرسل الرسالة بعد',
}

interface FailedMessageProps {
  draftKey: string
  message: SentMessage & { state: 'unconfirmed' | 'unsent' | 'refused' }
}

/** What became of a message that did not clearly arrive, and what its writer can do about it. */
export function FailedMessage({ draftKey, message }: FailedMessageProps) {
  const { isLocked } = useContext(ChatContext)
  const { state, stamp, reason = '' } = message
  // Unlocked, an unconfirmed message offers resending and deleting, an unsent one resending and
  // editing, a refused one only editing. Locked, deleting alone is left. `sendAgain` needs the
  // message with its old state, which tells it whether an earlier try may have arrived.
  return (
    <div role="status" className="-mb-1 grid grid-cols-1 gap-1 border-t border-line pt-1.5 text-sm">
      <p className={state === 'refused' ? 'text-danger' : 'text-muted'}>
        {state === 'refused' ? isolate(reason) : troubles[state]}
      </p>
      <div className="flex flex-wrap gap-1">
        {state !== 'refused' && !isLocked && (
          <AppButton small outlined label="إعادة الإرسال" onPress={() => sendAgain(draftKey, message)} />
        )}
        {/* What may have arrived cannot be taken back, and a locked conversation has no field to edit it in. */}
        {state === 'unconfirmed' || isLocked ? (
          <AppButton small tone="ghost" label="حذف" onPress={() => dropMessage(draftKey, stamp)} />
        ) : (
          <AppButton small outlined label="تعديل الرسالة" onPress={() => editMessage(draftKey, message)} />
        )}
      </div>
    </div>
  )
}

import { memo } from 'react'
import { FileCard, type StoredFile } from '@/shell/files/file-card'
import { cx } from '@/ui/cx'
import { same } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import { FailedMessage, MessageTick } from './message-state'
import type { SentMessage } from './sent-messages'

export interface ShownMessage {
  id: string
  mine: boolean
  sender?: string | null
  text?: string | null
  /** As it is to be shown: each kind of conversation writes its times in its own way. */
  time?: string | null
  /** An own message has one tick, and two once it is read. */
  read?: boolean
  files?: readonly StoredFile[]
  /** Filtered out, by a search for one. */
  hidden?: boolean
}

interface MessageBubbleProps {
  message: ShownMessage
  /** While the conversation does not hold the message: how far it has come, and the composer it came from. */
  outgoing?: { draftKey: string; message: SentMessage }
  onOpenFile?: (file: StoredFile) => void
}

function Bubble({ message, outgoing, onOpenFile }: MessageBubbleProps) {
  const { mine, sender, text, time, read, files } = message
  const state = outgoing?.message.state ?? (read ? 'read' : 'sent')
  const hasFailed = state === 'unconfirmed' || state === 'unsent' || state === 'refused'
  return (
    <li
      className={cx(
        'grid max-w-[min(82%,35rem)] grid-cols-1 gap-1 rounded-card border px-3 py-2',
        mine
          ? 'self-start rounded-ss-sm border-transparent bg-primary-soft'
          : 'self-end rounded-se-sm border-line bg-surface',
      )}
    >
      {sender?.trim() && <bdi className="truncate text-right text-xs font-bold text-primary-ink">{sender}</bdi>}
      {text?.trim() && <p className="whitespace-pre-wrap [overflow-wrap:anywhere]">{isolate(text.trim())}</p>}
      {files?.map((file, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the files of a message never change
        <FileCard key={index} picture file={file} onOpen={onOpenFile && (() => onOpenFile(file))} />
      ))}
      {hasFailed ? (
        outgoing && <FailedMessage draftKey={outgoing.draftKey} message={{ ...outgoing.message, state }} />
      ) : (
        <div className="flex items-center justify-end gap-1 text-xs text-muted">
          {time && <bdi>{time}</bdi>}
          {mine && <MessageTick state={state} />}
        </div>
      )}
    </li>
  )
}

/** Compared by content, since pages map their messages anew at every drawing. */
export const MessageBubble = memo(
  Bubble,
  (before, now) => same(before.message, now.message) && before.outgoing?.message === now.outgoing?.message,
)

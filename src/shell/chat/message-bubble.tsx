import { memo } from 'react'
import { FileCard, type StoredFile } from '@/shell/files/file-card'
import { cx } from '@/ui/cx'
import { same } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import SentIcon from '~icons/material-symbols/check-rounded'
import ReadIcon from '~icons/material-symbols/done-all-rounded'

export interface ShownMessage {
  id: string
  mine: boolean
  sender?: string | null
  text?: string | null
  /** As it is to be shown: each kind of conversation writes its times in its own way. */
  time?: string | null
  /** Gives an own message one tick, or two once it is read. */
  read?: boolean
  files?: readonly StoredFile[]
}

interface MessageBubbleProps {
  message: ShownMessage
  onOpenFile?: (file: StoredFile) => void
}

function Bubble({ message: { mine, sender, text, time, read, files }, onOpenFile }: MessageBubbleProps) {
  const Tick = read ? ReadIcon : SentIcon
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
      <div className="flex items-center justify-end gap-1 text-xs text-muted">
        {time && <bdi>{time}</bdi>}
        {mine && read !== undefined && (
          <Tick role="img" aria-label={read ? 'مقروءة' : 'أُرسلت'} className={cx('size-4', read && 'text-info')} />
        )}
      </div>
    </li>
  )
}

/** Compared by content, since pages map their messages anew at every drawing. */
export const MessageBubble = memo(Bubble, (before, now) => same(before.message, now.message))

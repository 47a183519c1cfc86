import { type ReactNode, useContext, useLayoutEffect, useMemo, useRef, useState } from 'react'
import type { StoredFile } from '@/shell/files/file-card'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import DownIcon from '~icons/material-symbols/keyboard-double-arrow-down-rounded'
import { ChatContext } from './chat-column'
import { MessageBubble, type ShownMessage } from './message-bubble'
import { noteShown, useSentMessages } from './outbox'
import { recognise } from './sent-messages'

// Only a stretch of the messages is drawn. It moves by a step whenever the reader nears one of its edges.
const drawnAtFirst = 40
const mostDrawn = 80
const step = 10
const nearEdge = 900
const nearEnd = 48

interface MessageListProps {
  /** The oldest first. */
  messages: readonly ShownMessage[]
  empty?: ReactNode
  /** In place of the preview of an attachment. */
  onOpenFile?: (file: StoredFile) => void
  /** It fills a `ChatColumn`; anywhere else its height needs a limit. */
  className?: string
}

/**
 * The messages of one conversation; give it that conversation's id as its `key`. It opens at the newest and follows
 * new ones. Whoever has scrolled up stays there and is told how many have come, until they send one themselves.
 */
export function MessageList({
  messages: given,
  empty = 'لا توجد رسائل بعد.',
  onOpenFile,
  className,
}: MessageListProps) {
  const { messages, outgoing } = useWithSent(given)
  const box = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLOListElement>(null)
  /** While the reader is away from the end: the first message drawn, and the last one there was when they left. */
  const [away, setAway] = useState<{ firstId?: string; seenId?: string } | null>(null)
  const isAway = useRef(false)
  const pinnedAt = useRef(0)
  const anchor = useRef<{ bubble: HTMLElement; top: number } | null>(null)

  const indexOf = (id?: string) => messages.findIndex(message => message.id === id)
  const firstDrawn = away ? indexOf(away.firstId) : -1
  const from = firstDrawn < 0 ? Math.max(0, messages.length - drawnAtFirst) : firstDrawn
  const seen = away ? indexOf(away.seenId) : -1
  const last = messages.at(-1)

  function toEnd() {
    isAway.current = false
    setAway(null)
    pinToEnd()
  }

  function pinToEnd() {
    if (!box.current) return
    box.current.scrollTop = box.current.scrollHeight
    pinnedAt.current = box.current.scrollTop
  }

  function onScroll() {
    if (!box.current || !list.current) return
    const { scrollTop: above, scrollHeight, clientHeight } = box.current
    const below = scrollHeight - above - clientHeight
    const drawsLast = from + mostDrawn >= messages.length
    // A list that only got lower, under the keyboard for one, has not been left by its reader.
    const hasLeft = isAway.current || above < pinnedAt.current
    if (isAway.current && drawsLast && below <= nearEnd) pinnedAt.current = above
    isAway.current = hasLeft && (below > nearEnd || !drawsLast)
    if (!isAway.current) return setAway(null)

    const move = above < nearEdge && from > 0 ? -step : below < nearEdge && !drawsLast ? step : 0
    const firstId = messages[Math.max(0, from + move)]?.id
    if (away && away.firstId === firstId) return
    const bubble = move > 0 ? list.current.lastElementChild : list.current.firstElementChild
    if (bubble instanceof HTMLElement) anchor.current = { bubble, top: bubble.offsetTop }
    setAway({ firstId, seenId: away?.seenId ?? last?.id })
  }

  // Messages came or went above: what the reader looks at stays where it is.
  useLayoutEffect(() => {
    const held = anchor.current
    anchor.current = null
    const pushedDown = held?.bubble.isConnected ? held.bubble.offsetTop - held.top : 0
    if (pushedDown && isAway.current) box.current?.scrollBy({ top: pushedDown })
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another last message moves the list
  useLayoutEffect(() => {
    if (!isAway.current || last?.mine) toEnd()
  }, [last?.id])

  // The keyboard opens, the composer grows: the newest message stays in sight.
  // biome-ignore lint/correctness/useExhaustiveDependencies: pinToEnd reads only refs
  useLayoutEffect(() => {
    const [outer, inner] = [box.current, list.current]
    if (!outer || !inner) return
    const resizes = new ResizeObserver(() => isAway.current || pinToEnd())
    resizes.observe(outer)
    resizes.observe(inner)
    return () => resizes.disconnect()
  }, [])

  return (
    <div className={cx('relative flex min-h-0 flex-1 flex-col bg-page', className)}>
      <div
        ref={box}
        role="log"
        aria-label="الرسائل"
        aria-live={away ? 'off' : 'polite'}
        onScroll={onScroll}
        // Scrolling back through the messages is no pull to refresh the page.
        onTouchStart={event => event.currentTarget.scrollTop > 0 && event.stopPropagation()}
        className="relative flex min-h-0 flex-1 flex-col overflow-y-auto overscroll-contain p-3 [overflow-anchor:none]"
      >
        {!last && <div className="m-auto p-6 text-center text-muted">{empty}</div>}
        <ol ref={list} className={cx('flex flex-col gap-2', last && 'mt-auto')}>
          {messages.slice(from, from + mostDrawn).map(message => (
            <MessageBubble
              key={message.id}
              message={message}
              outgoing={outgoing.get(message.id)}
              onOpenFile={onOpenFile}
            />
          ))}
        </ol>
      </div>
      {away && (
        <div className="absolute start-3 bottom-3 flex">
          <AppCountBadge count={seen < 0 ? 0 : messages.length - 1 - seen} label="رسائل جديدة">
            <AppIconButton
              icon={DownIcon}
              label="إلى أحدث رسالة"
              onPress={toEnd}
              className="border border-line bg-surface! shadow-raised"
            />
          </AppCountBadge>
        </div>
      )}
    </div>
  )
}

/** The messages of the server and, after them, those that were sent from here and are not among them yet. */
function useWithSent(given: readonly ShownMessage[]) {
  const { draftKey, composer } = useContext(ChatContext)
  const sent = useSentMessages(draftKey)
  const stamps = useMemo(() => recognise(given, sent), [given, sent])

  useLayoutEffect(() => {
    // While a page changes from one conversation to another, the composer is ahead of what was drawn above it.
    if (draftKey !== undefined && composer?.current === draftKey) noteShown(draftKey, given.at(-1)?.id, stamps)
  }, [draftKey, composer, given, stamps])

  return useMemo(() => {
    const seen = new Set(stamps.values())
    const waiting = draftKey === undefined ? [] : sent.filter(one => !seen.has(one.stamp))
    // A message keeps its place on screen, and its key, when the server's own copy of it comes.
    const shown = given.filter(one => !one.hidden).map(one => ({ ...one, id: stamps.get(one.id) ?? one.id }))
    const added = waiting.map(({ stamp: id, text, files }): ShownMessage => ({ id, mine: true, text, files }))
    return {
      messages: [...shown, ...added],
      outgoing: new Map(waiting.map(message => [message.stamp, { draftKey: draftKey ?? '', message }])),
    }
  }, [given, sent, stamps, draftKey])
}

import { useEffect, useRef } from 'react'
import { firstText, toMap, toWhole } from '@/core/read/read'
import { type RealtimeEvent, realtimeClient } from '@/core/realtime/realtime-client'
import { chatEvents, chatListKeys } from '@/data/chat/chat-queries'
import { appNotificationRepository } from '@/data/notifications/notification-repository'
import { afterWrite } from '@/data/query/query-client'
import { runWrite } from '@/data/query/run-write'
import { appLifecycle } from '@/platform/lifecycle'
import { reloadOnEvents } from '@/shell/page/live-reload'
import type { PageData } from '@/shell/page/use-page-data'

/** The server tells one message in several events. */
const burst = 100
/** For so long after a read mark, the server's event about it may come back. */
const echoTime = 2000

interface OpenConversation {
  /** The conversation's identifier in live events and notifications. */
  id: string | undefined
  /** How many messages there are to be read. Nothing is marked again until that changes. */
  count: number
  /** Tells the server that they have been read; not given where people mark by hand. */
  markRead?: () => Promise<unknown>
}

/**
 * Keeps an open conversation up to date by the live events that concern it, and tells the server what has been read: only
 * what it has just sent, and only while the app is in sight. The bell's notifications of the conversation go with it.
 */
export function useOpenConversation(page: PageData<unknown>, { id, count, markRead }: OpenConversation) {
  const { data, error, reloading, reload } = page
  const echoUntil = useRef(0)
  const markedUpTo = useRef(-1)

  useEffect(() => {
    // The channel knows numbers only; any other conversation is left to polling.
    const number = toWhole(id)
    if (number !== null) realtimeClient.subscribeConversation(number)
    let soon: ReturnType<typeof setTimeout> | undefined
    const stops = [
      realtimeClient.events.subscribe(event => {
        // A hidden page reloads when the person is back.
        if (!concerns(event, number) || !appLifecycle.visible) return
        const isEcho = event.name.endsWith('.read') && performance.now() < echoUntil.current
        if (isEcho) echoUntil.current = 0
        if (isEcho) return
        clearTimeout(soon)
        soon = setTimeout(reload, burst)
      }),
      // A message may have come before the channel opened, however soon that was.
      reloadOnEvents([], reload),
      () => clearTimeout(soon),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }, [id, reload])

  const isFresh = data !== undefined && !error && !reloading
  useEffect(() => {
    if (!isFresh || id === undefined) return
    function mark() {
      if (markedUpTo.current === count) return
      markedUpTo.current = count
      // A failure only leaves the badges as they are.
      void silenceBell(id ?? '').catch(() => {})
      if (!markRead) return
      echoUntil.current = Number.POSITIVE_INFINITY
      void runWrite(markRead, { stale: chatListKeys })
        .catch(() => {})
        .then(() => {
          if (echoUntil.current) echoUntil.current = performance.now() + echoTime
        })
    }
    if (appLifecycle.visible) mark()
    else return appLifecycle.onResume(mark)
  }, [isFresh, id, count, markRead])
}

async function silenceBell(conversationId: string) {
  if (await appNotificationRepository.markConversationRead(conversationId)) afterWrite([['notifications']])
}

/** False for an event of another conversation. Some events name none. */
function concerns({ name, data }: RealtimeEvent, number: number | null) {
  if (!chatEvents.some(prefix => name.startsWith(prefix))) return false
  const keys = ['conversationId', 'chatId', ...(name.startsWith('conversation.') ? ['id'] : [])]
  const named = toWhole(firstText(toMap(data), ...keys))
  return number === null || named === null || named === number
}

import { useEffect, useRef } from 'react'
import { chatKeys } from '@/data/chat/chat-queries'
import { runWrite } from '@/data/query/run-write'
import { appLifecycle } from '@/platform/lifecycle'
import type { PageData } from '@/shell/page/use-page-data'

/**
 * Tells the server what has been seen: only what it has just sent, and only while the app is in sight. `count` is how
 * many messages there are to be seen; nothing is sent again until it changes.
 */
export function useMarkRead(
  { data, error, reloading }: PageData<unknown>,
  count: number,
  send: () => Promise<unknown>,
) {
  const markedUpTo = useRef(-1)
  const isFresh = data !== undefined && !error && !reloading
  useEffect(() => {
    if (!isFresh) return
    function mark() {
      if (markedUpTo.current === count) return
      markedUpTo.current = count
      // A failure only leaves the badge as it is.
      runWrite(send, { stale: chatKeys }).catch(() => {})
    }
    if (appLifecycle.visible) mark()
    else return appLifecycle.onResume(mark)
  }, [isFresh, count, send])
}

import { useEffect, useState } from 'react'
import { serverNow } from '@/core/time/server-now'
import { appLifecycle } from '@/platform/lifecycle'

/** The clock of a page that shows ages. It moves every `every` milliseconds while the app is in sight, and on return. */
export function useNow(every = 60_000) {
  const [now, setNow] = useState(serverNow)
  useEffect(() => {
    const tick = () => appLifecycle.visible && setNow(serverNow())
    const timer = setInterval(tick, every)
    const stopResuming = appLifecycle.onResume(tick)
    return () => {
      clearInterval(timer)
      stopResuming()
    }
  }, [every])
  return now
}

import { useEffect, useMemo, useState } from 'react'
import { atServer } from '@/core/time/server-now'
import { appLifecycle } from '@/platform/lifecycle'

/** The clock of a page that shows ages. It moves every `every` milliseconds while the app is in sight, and on return. */
export function useNow(every = 60_000) {
  const [moment, setMoment] = useState(Date.now)
  useEffect(() => {
    const tick = () => appLifecycle.visible && setMoment(Date.now())
    const timer = setInterval(tick, every)
    const stopResuming = appLifecycle.onResume(tick)
    return () => {
      clearInterval(timer)
      stopResuming()
    }
  }, [every])
  // A page that is opened first knows only this phone's clock; the reply that brings its rows corrects it.
  const now = atServer(moment)
  return useMemo(() => new Date(now), [now])
}

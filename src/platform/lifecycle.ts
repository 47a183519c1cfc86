type Stop = () => void

export interface AppLifecycle {
  readonly visible: boolean
  /** The person is back. */
  onResume(listener: () => void): Stop
  /** The last moment that surely comes: after it the phone may end the app without a word. */
  onHidden(listener: () => void): Stop
  /** The browser has found a network. It often notices neither its loss nor its return. */
  onOnline(listener: () => void): Stop
}

function listen(target: EventTarget | undefined, events: string[], listener: (event: Event) => void): Stop {
  for (const event of events) target?.addEventListener(event, listener)
  return () => {
    for (const event of events) target?.removeEventListener(event, listener)
  }
}

/** Leaving a page and hiding it are reported together or one by one, browser by browser; this tells it once. */
function onVisibility(wanted: boolean, listener: () => void): Stop {
  let { visible } = appLifecycle
  const check = ({ type }: Event) => {
    const before = visible
    visible = type !== 'pagehide' && appLifecycle.visible
    if (visible !== before && visible === wanted) listener()
  }
  const stopHiding = listen(globalThis.document, ['visibilitychange'], check)
  const stopLeaving = listen(globalThis.window, ['pagehide', 'pageshow'], check)
  return () => {
    stopHiding()
    stopLeaving()
  }
}

export const appLifecycle: AppLifecycle = {
  get visible() {
    return globalThis.document?.visibilityState !== 'hidden'
  },
  onResume: listener => onVisibility(true, listener),
  onHidden: listener => onVisibility(false, listener),
  onOnline: listener => listen(globalThis.window, ['online'], listener),
}

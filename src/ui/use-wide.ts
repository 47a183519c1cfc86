import { useSyncExternalStore } from 'react'

const wide = globalThis.matchMedia?.('(min-width: 64rem)')

const subscribe = (listener: () => void) => {
  wide?.addEventListener('change', listener)
  return () => wide?.removeEventListener('change', listener)
}

/** Whether there is room beside the page (Tailwind's "lg"). For what a phone should not even load; looks are CSS. */
export const useWide = () => useSyncExternalStore(subscribe, () => wide?.matches ?? false)

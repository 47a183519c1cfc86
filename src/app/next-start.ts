import { startStorage } from '@/platform/browser-storage'

const key = 'brintova.first'

/**
 * What this start leaves for the next one: who is here. index.html reads it before anything else has come, and asks at
 * once for the files, and for a guest also the offers, that will be needed.
 */
export function rememberForNextStart(status: string) {
  startStorage.set(key, status === 'guest' ? 'guest' : status === 'authenticated' ? 'person' : '')
}

export const hasBeenHere = () => startStorage.get(key) !== ''

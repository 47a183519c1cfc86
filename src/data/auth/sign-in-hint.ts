import { tabStorage } from '@/platform/browser-storage'

const key = 'brintova.sign-in-hint'

/** What the sign-in page tells a person whom the server may send there without a word. It goes with the tab's drafts. */
export const signInHint = {
  read: () => tabStorage.get(key),
  set: (text: string) => tabStorage.set(key, text),
}

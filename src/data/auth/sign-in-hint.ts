const key = 'brintova.sign-in-hint'

/** What the sign-in page tells a person whom the server may send there without a word. It goes with the tab's drafts. */
export const signInHint = {
  read() {
    try {
      return sessionStorage.getItem(key) ?? ''
    } catch {
      return ''
    }
  },
  set(text: string) {
    try {
      if (text) sessionStorage.setItem(key, text)
      else sessionStorage.removeItem(key)
    } catch {
      // The sign-in works without it.
    }
  },
}

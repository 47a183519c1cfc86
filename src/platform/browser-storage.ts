/**
 * What the browser keeps and gives back at once. One that blocks it throws at every touch, and a full phone at every write:
 * here it then keeps nothing, and whoever asks does without.
 */
const storage = (open: () => Storage, changed?: () => void) => ({
  /** Blank when there is nothing. */
  get(key: string) {
    try {
      return open().getItem(key) ?? ''
    } catch {
      return ''
    }
  },
  /** True when it holds; a blank text removes what was kept. */
  set(key: string, text: string) {
    try {
      if (text) open().setItem(key, text)
      else open().removeItem(key)
      changed?.()
      return true
    } catch {
      return false
    }
  },
  all() {
    try {
      return Object.entries<string>(open())
    } catch {
      return []
    }
  },
  clear() {
    try {
      open().clear()
      changed?.()
    } catch {}
  },
})

let tabChanged = () => {}
/** Calls back after every change of `tabStorage`. */
export const onTabChange = (listener: () => void) => {
  tabChanged = listener
}

/** Until the tab is closed. */
export const tabStorage = storage(
  () => sessionStorage,
  () => tabChanged(),
)
/** For what is needed before anything has loaded; all else goes through `localStorageService`. */
export const startStorage = storage(() => localStorage)

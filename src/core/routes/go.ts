import { navigate } from 'wouter/use-browser-location'
import { type Address, isInAppPath } from './address'

// How pages move through the app. Every entry of the browser's history knows how many of ours lie below it, so that
// the page's own back button never leads out of the app, and has a name under which its scroll position is kept.

interface Entry {
  depth: number
  name: string
  /** The path of the page below. */
  from: string
}

export function currentEntry(): Entry {
  const { depth = 0, name = '', from = '' } = (history.state ?? {}) as Partial<Entry>
  return { depth, name, from }
}

/** A page opened by its address has an entry that the browser made; it gets a name like the others. */
export function nameFirstEntry() {
  if (!currentEntry().name) history.replaceState({ ...history.state, name: newName() }, '')
}

const newName = () => Math.random().toString(36).slice(2)

/**
 * Opens a page of the app. Back leads to the page before; with `replace` that is the one before the current page,
 * which is right for every page that has done its work: a sign-in, a sent form, a redirect.
 */
export function go(location: Address, { replace = false } = {}) {
  if (!isInAppPath(location)) throw new Error(`Not a page of the app: ${location}`)
  const { depth, from } = currentEntry()
  const below = replace ? { depth, from } : { depth: depth + 1, from: window.location.pathname }
  navigate(location, { replace, state: { ...below, name: newName() } satisfies Entry })
}

/** Where there is nothing to go back to (a shared link was opened), the fallback takes the page's place. */
export function goBack(fallback: Address) {
  if (currentEntry().depth > 0) history.back()
  else go(fallback, { replace: true })
}

/** To a page's own list, wherever the person came from. Where they came from that list, its search is there again. */
export function goUp(list: Address) {
  if (currentEntry().from === list) history.back()
  else go(list, { replace: true })
}

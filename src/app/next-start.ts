const key = 'brintova.first'

/**
 * What this start leaves for the next one: who is here. index.html reads it before anything else has come, and asks at
 * once for the files, and for a guest also the offers, that will be needed.
 */
export function rememberForNextStart(status: string) {
  try {
    localStorage.setItem(key, status === 'guest' ? 'guest' : status === 'authenticated' ? 'person' : '')
  } catch {
    // Without it everything is asked for a little later.
  }
}

export function hasBeenHere() {
  try {
    return Boolean(localStorage.getItem(key))
  } catch {
    return false
  }
}

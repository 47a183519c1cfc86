import { whileSignedIn } from './while-signed-in'

/** Keeps one live session for whoever is signed in. A guest fetches none of its code. */
export const followSignIn = () =>
  whileSignedIn(
    () => true,
    async () => (await import('./live-session')).startLiveSession,
  )

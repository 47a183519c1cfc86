import type { ComponentType, ReactElement } from 'react'
import { shortPause, untilLineMayBeBack } from '@/platform/line'

const files = new Map<unknown, () => Promise<unknown> | null>()

/** A page whose file is fetched when it is first needed. Unlike `lazy` it is drawn at once when that has happened. */
export function lazyPage<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let Loaded: ComponentType<Props> | undefined
  let failure: unknown
  let file: Promise<void> | undefined
  const fetch = () => {
    file ??= load().then(
      found => {
        Loaded = found
      },
      error => {
        failure = error
      },
    )
    return file
  }
  const page = (props: Props) => {
    if (failure) {
      // Thrown once; the next render fetches the file again.
      const error = failure
      failure = undefined
      file = undefined
      throw error
    }
    if (!Loaded) throw fetch()
    return <Loaded {...props} />
  }
  files.set(page, () => (Loaded || failure ? null : fetch()))
  return page
}

/** Starts loading a `lazyPage` and answers with that load; null once it has loaded or failed. */
export const pendingLoadOf = (page: ReactElement) => files.get(page.type)?.() ?? null

/** A lazily loaded part of a page, for a `Suspense`. It has no retry button, so a failed load is repeated by itself. */
export const lazyPart = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  lazyPage(() => keepTrying(load))

/** Fails in the end, since a file that a new release has replaced never comes. */
export async function keepTrying<File>(load: () => Promise<File>): Promise<File> {
  for (const pauses = [500, 2000, 8000]; ; ) {
    try {
      return await load()
    } catch (error) {
      const pause = navigator.onLine ? pauses.shift() : undefined
      if (pause) await shortPause(pause)
      else if (navigator.onLine) throw error
      else await untilLineMayBeBack()
    }
  }
}

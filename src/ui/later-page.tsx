import type { ComponentType, ReactElement } from 'react'

const files = new Map<unknown, () => Promise<unknown> | null>()

/** A page whose file is fetched when it is first needed. Unlike `lazy` it is drawn at once when that has happened. */
export function laterPage<Props extends object>(load: () => Promise<ComponentType<Props>>) {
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
      // Said once; whoever tries again has the file fetched again.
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

/** The file of a page while it is on its way; nothing once it has come, or could not. */
export const comingFileOf = (page: ReactElement) => files.get(page.type)?.() ?? null

/** A part of a page, for a `Suspense`. Nobody asked for it by a press, so a line that drops only delays it. */
export const laterPart = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  laterPage(() => keepTrying(load))

/** Fails in the end, since a file that a new release has replaced never comes. */
async function keepTrying<File>(load: () => Promise<File>): Promise<File> {
  for (const pause of [500, 2000, 8000]) {
    try {
      return await load()
    } catch {
      await new Promise<unknown>(resolve => {
        if (navigator.onLine) setTimeout(resolve, pause)
        else addEventListener('online', resolve, { once: true })
      })
    }
  }
  return load()
}

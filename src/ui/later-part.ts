import { type ComponentType, lazy } from 'react'

/** A part of a page whose file is fetched when it is first drawn. A line that drops only delays it. */
export const laterPart = <Props extends object>(load: () => Promise<ComponentType<Props>>) =>
  lazy(async () => ({ default: await keepTrying(load) }))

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

import { imageSource } from './image-source'

/** What has been asked for already, oldest first. */
const scheduled = new Set<string>()

export const AppPerformance = {
  /** The size in device pixels at which to decode a picture, or its own. Pages leave this to the browser. */
  cacheDimension(size: number | null | undefined, pixelRatio: number) {
    if (!size || !Number.isFinite(size) || size < 0) return undefined
    return Math.min(2048, Math.max(48, Math.round(size * pixelRatio)))
  },

  /**
   * Fetches the next pictures of a page in the background, one at a time, so that the browser has them when they
   * come into view. The page ends it through the signal when it closes.
   */
  preloadPublicImages(addresses: Iterable<string | null | undefined>, maximum: number, signal?: AbortSignal) {
    const batch: string[] = []
    for (const address of addresses) {
      if (batch.length >= maximum) break
      const url = publicImageUrl(address)
      if (!url || scheduled.has(url)) continue
      scheduled.add(url)
      const [oldest = ''] = scheduled
      if (scheduled.size > 240) scheduled.delete(oldest)
      batch.push(url)
    }
    if (batch.length) setTimeout(() => loadInTurn(batch, signal))
  },
}

/** The whole address of a picture that anybody may fetch; nothing for inline, protected and test pictures. */
export function publicImageUrl(address: string | null | undefined) {
  const source = imageSource(address)
  return source && 'url' in source && !source.url.startsWith('data:') ? source.url : null
}

async function loadInTurn(urls: string[], signal?: AbortSignal) {
  for (const url of urls) {
    if (signal?.aborted) return
    await new Promise(resolve => {
      const image = new Image()
      image.onload = image.onerror = resolve
      image.fetchPriority = 'low'
      image.src = url
      setTimeout(resolve, 3000)
    })
  }
}

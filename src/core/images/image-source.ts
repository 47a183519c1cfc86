import { AppConfig } from '@/core/config'

/** How a picture is fetched: by the browser itself, or from our server with the person's own rights. */
export type ImageSource = { url: string } | { protectedPath: string }

/**
 * Reads what a listing, a message or a file record gives as its picture: an address, a path on our server, the picture
 * itself as data, or a picture of the app's own ("assets/…"). Merchants choose these texts, so the token goes with a
 * request only when the file lies on our own server. Nothing for what no phone can show.
 */
export function imageSource(source: string | null | undefined): ImageSource | null {
  const text = source?.trim() ?? ''
  if (text.startsWith('data:image/')) return { url: text }
  // Before the paths: the data of a JPEG begins with a slash too.
  if (/^[A-Za-z0-9+/=\r\n]{64,}$/.test(text)) return { url: `data:image/png;base64,${text.replace(/\s/g, '')}` }
  if (text.startsWith('assets/')) return { url: `/${text}` }
  const address = /^(api\/v1|files|uploads)\//.test(text) ? `/${text}` : text
  try {
    const { origin } = new URL(AppConfig.baseUrl)
    const url = new URL(address.startsWith('/') ? origin + address : address)
    if (!/^https?:$/.test(url.protocol)) return null
    if (url.origin !== origin) return /^localhost$|\.test$/.test(url.hostname) ? null : { url: url.href }
    const path = /^(?:\/api\/v1)?(\/files\/uploaded-files\/.+)/.exec(url.pathname)?.[1]
    return path ? { protectedPath: path + url.search } : { url: url.href }
  } catch {
    return null
  }
}

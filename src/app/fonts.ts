import arabic400 from '@fontsource/tajawal/files/tajawal-arabic-400-normal.woff2?url'
import arabic700 from '@fontsource/tajawal/files/tajawal-arabic-700-normal.woff2?url'
import latin400 from '@fontsource/tajawal/files/tajawal-latin-400-normal.woff2?url'
import latin700 from '@fontsource/tajawal/files/tajawal-latin-700-normal.woff2?url'
import { startStorage } from '@/platform/browser-storage'

const key = 'brintova.fonts'
const weights = { [arabic400]: '400', [latin400]: '400', [arabic700]: '700', [latin700]: '700' }

let loading: Promise<void> | undefined

/** Puts all faces to use in one step, so that the text changes its look once at most. */
export function loadFonts() {
  loading ??= Promise.all(
    Object.entries(weights).map(([url, weight]) => new FontFace('Tajawal', `url(${url})`, { weight }).load()),
  )
    .then(faces => {
      for (const face of faces) document.fonts.add(face)
      document.documentElement.dataset.fontLoaded = ''
      startStorage.set(key, arabic400)
    })
    .catch(() => {
      // The phone's own font stays.
    })
  return loading
}

/** Fonts that an earlier visit left in the cache are worth a short wait: the first page is then drawn with them. */
export async function loadCachedFonts() {
  if (startStorage.get(key) !== arabic400) return
  await Promise.race([loadFonts(), new Promise(resolve => setTimeout(resolve, 300))])
}

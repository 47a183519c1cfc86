import regularUrl from '@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf?url'
import boldUrl from '@expo-google-fonts/tajawal/700Bold/Tajawal_700Bold.ttf?url'

export interface PdfFont {
  regular: Uint8Array
  bold: Uint8Array
}

const missingFont = 'تعذر تصدير PDF العربي لأن خط التطبيق لم يُحمّل.'

/** The app's own face. There is no substitute for it, since the standard faces of a PDF print Arabic as boxes. */
export async function loadMerchantArabicPdfFont(): Promise<PdfFont> {
  const [regular, bold] = await Promise.all([readFont(regularUrl), readFont(boldUrl).catch(() => null)])
  if (!regular) throw new Error(missingFont)
  return { regular, bold: bold ?? regular }
}

async function readFont(url: string) {
  const body = await fetch(url, { signal: AbortSignal.timeout?.(90_000) })
    .then(reply => reply.arrayBuffer())
    .catch(cause => {
      throw new Error('No connection to fetch the PDF font', { cause })
    })
  // A host answers a missing file with the start page and status 200, so only the first bytes tell.
  const isTrueType = body.byteLength > 4 && new DataView(body).getUint32(0) === 0x00010000
  return isTrueType ? new Uint8Array(body) : null
}

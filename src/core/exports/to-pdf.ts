import { loadMerchantArabicPdfFont } from './pdf/arabic-font'
import type { PdfJob, PdfOutcome } from './pdf/pdf-worker'
import type { PdfDocument } from './pdf-document'

/** The bytes of a PDF. The writer is fetched on first use and runs in a worker, so a long report freezes nothing. */
export async function toPdf(document: PdfDocument): Promise<Uint8Array> {
  const worker = new Worker(new URL('./pdf/pdf-worker.ts', import.meta.url), { type: 'module' })
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<PdfOutcome>) =>
        'bytes' in data ? resolve(data.bytes) : reject(new Error(data.failure))
      worker.onerror = event => reject(new Error(event.message || 'No connection to fetch the PDF writer'))
      loadMerchantArabicPdfFont()
        .then(font => worker.postMessage({ document, font } satisfies PdfJob))
        .catch(reject)
    })
  } finally {
    worker.terminate()
  }
}

import type { PdfDocument } from '../pdf-document'
import type { PdfFont } from './arabic-font'
import { writePdf } from './write-pdf'

export type PdfJob = { document: PdfDocument; font: PdfFont }
export type PdfOutcome = { bytes: Uint8Array } | { failure: string }

const answer = (outcome: PdfOutcome) => postMessage(outcome)

addEventListener('message', ({ data }: MessageEvent<PdfJob>) => {
  writePdf(data.document, data.font).then(
    bytes => answer({ bytes }),
    error => answer({ failure: String(error) }),
  )
})

import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** The codes in a frame, or null when the decoder cannot run. */
export type FrameOutcome = string[] | null

// Left to itself the decoder fetches its wasm from a CDN.
prepareZXingModule({ overrides: { locateFile: () => decoderUrl } })
const detector = new BarcodeDetector()

addEventListener('message', async ({ data: frame }: MessageEvent<ImageBitmap>) => {
  const outcome: FrameOutcome = await detector.detect(frame).then(
    codes => codes.map(code => code.rawValue),
    () => null,
  )
  frame.close()
  postMessage(outcome)
})

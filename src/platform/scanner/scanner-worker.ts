import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** The codes in a frame, or null when the decoder cannot run. */
export type FrameOutcome = string[] | null

// Left to itself the decoder fetches its wasm from a CDN.
prepareZXingModule({ overrides: { locateFile: () => decoderUrl } })

addEventListener('message', async ({ data: frame }: MessageEvent<ImageData>) => {
  const outcome: FrameOutcome = await readBarcodes(frame, { textMode: 'Plain' }).then(
    codes => codes.map(code => code.text),
    () => null,
  )
  postMessage(outcome)
})

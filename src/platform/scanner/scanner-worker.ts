import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import decoderUrl from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** The codes in a frame, or null when the decoder cannot run. */
export type FrameOutcome = string[] | null

// Left to itself the decoder fetches its wasm from a CDN.
prepareZXingModule({ overrides: { locateFile: () => decoderUrl } })

addEventListener('message', async ({ data: frame }: MessageEvent<ImageBitmap>) => {
  const outcome: FrameOutcome = await codesIn(frame).catch(() => null)
  frame.close()
  postMessage(outcome)
})

async function codesIn(frame: ImageBitmap) {
  const { width, height } = frame
  const canvas = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D
  canvas.drawImage(frame, 0, 0)
  const codes = await readBarcodes(canvas.getImageData(0, 0, width, height), { textMode: 'Plain' })
  return codes.map(code => code.text)
}

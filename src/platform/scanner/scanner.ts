import type { FrameOutcome } from './scanner-worker'

/** Switches the camera's light; rejects when the camera refuses. */
export type Torch = (on: boolean) => Promise<void>

interface ScanOptions {
  /** Ends the scan and frees the camera. */
  signal: AbortSignal
  /** Called once the camera runs, if it has a light. */
  onTorch: (torch: Torch) => void
}

/**
 * Shows the rear camera in `video` until it sees a barcode or QR code, and gives that code; nothing when it was ended
 * before. Rejects when the camera is refused or missing, or the decoder cannot be fetched.
 */
export async function scanCode(video: HTMLVideoElement, { signal, onTorch }: ScanOptions) {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 } },
  })
  const freeCamera = () => {
    for (const track of stream.getTracks()) track.stop()
  }
  signal.addEventListener('abort', freeCamera)
  let decoder: Decoder | undefined
  try {
    if (signal.aborted) return null
    video.srcObject = stream
    await video.play()
    const [track] = stream.getVideoTracks()
    if (track && (track.getCapabilities?.() as { torch?: boolean } | undefined)?.torch)
      onTorch(torch => track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }))

    decoder = (await browserDecoder()) ?? workerDecoder()
    while (!signal.aborted) {
      if (!stream.active) throw new Error('The camera has stopped')
      const codes = video.readyState >= video.HAVE_CURRENT_DATA ? await decoder.read(video) : []
      const code = codes.map(one => one.trim()).find(Boolean)
      if (code && !signal.aborted) return code
      await new Promise(resolve => setTimeout(resolve, 120))
    }
    return null
  } finally {
    decoder?.close?.()
    freeCamera()
  }
}

interface Decoder {
  read(video: HTMLVideoElement): Promise<string[]>
  close?(): void
}

interface BrowserDetector {
  new (): { detect(video: HTMLVideoElement): Promise<{ rawValue: string }[]> }
  getSupportedFormats(): Promise<string[]>
}

async function browserDecoder(): Promise<Decoder | null> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: BrowserDetector }
  // Some phones have the interface and nothing behind it.
  const formats = await BarcodeDetector?.getSupportedFormats().catch((): string[] => [])
  if (!BarcodeDetector || !formats?.includes('ean_13')) return null
  const detector = new BarcodeDetector()
  return { read: async video => (await detector.detect(video)).map(code => code.rawValue) }
}

/** In a worker, because the page's security policy allows no wasm and a frame takes a slow phone half a second. */
function workerDecoder(): Decoder {
  const worker = new Worker(new URL('./scanner-worker.ts', import.meta.url), { type: 'module' })
  const broken = new Promise<null>(resolve => worker.addEventListener('error', () => resolve(null)))
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D
  return {
    async read(video) {
      // Drawn here, since workers have no canvas in Safari before 16.4.
      const { videoWidth: width, videoHeight: height } = video
      Object.assign(canvas, { width, height })
      context.drawImage(video, 0, 0)
      const frame = context.getImageData(0, 0, width, height)
      const answered = new Promise<FrameOutcome>(resolve => {
        worker.onmessage = ({ data }) => resolve(data)
      })
      worker.postMessage(frame, [frame.data.buffer])
      const codes = await Promise.race([answered, broken])
      if (!codes) throw new Error('The barcode decoder could not be loaded')
      return codes
    },
    close: () => worker.terminate(),
  }
}

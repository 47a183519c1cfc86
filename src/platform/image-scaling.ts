import type { PickedFile } from './pick-files'

export interface ImageLimits {
  /** Pixels. Pictures are never enlarged. */
  maxWidth?: number
  maxHeight?: number
  /** 0 to 100. */
  quality?: number
  maxBytes?: number
}

/**
 * The picture upright as a JPEG within the limits, or as it came when that is smaller still. Nothing when it is no
 * picture or cannot be made to fit.
 */
export async function scaleImage(file: PickedFile, limits: ImageLimits): Promise<PickedFile | null> {
  const { maxWidth = Infinity, maxHeight = Infinity, quality = 85, maxBytes = Infinity } = limits
  const image = new Image()
  image.src = URL.createObjectURL(new Blob([file.bytes]))
  try {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const fitting = Math.min(1, maxWidth / width, maxHeight / height)
    // A little coarser first, then a little smaller: text on a document stays readable longest that way.
    for (let scale = fitting; Math.max(width, height) * scale >= 240 || scale === fitting; scale *= 0.8) {
      const canvas = draw(image, Math.max(1, Math.round(width * scale)), Math.max(1, Math.round(height * scale)))
      for (const coarser of [1, 0.8, 0.65]) {
        const jpeg = await encode(canvas, (quality / 100) * coarser)
        if (!jpeg) continue
        if (fitting === 1 && isCommon(file) && file.bytes.length <= Math.min(maxBytes, jpeg.size)) return file
        if (jpeg.size <= maxBytes) {
          const name = `${file.name.replace(/(.)\.[^.]*$/, '$1')}.jpg`
          return { name, type: 'image/jpeg', bytes: new Uint8Array(await jpeg.arrayBuffer()) }
        }
      }
    }
    return null
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

const isCommon = ({ type }: PickedFile) => /^image\/(jpeg|png|webp)$/.test(type)

function draw(image: CanvasImageSource, width: number, height: number) {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  // A JPEG knows no transparency and would show it black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(image, 0, 0, width, height)
  return canvas
}

const encode = (canvas: HTMLCanvasElement, quality: number) =>
  new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', quality))

/**
 * The picture as a PNG. One that is longer than `longerSide`, or has more than `heavyFrom` bytes, gets exactly that
 * length. What cannot be read as a picture comes back as it is.
 */
export async function toPng(bytes: Uint8Array<ArrayBuffer>, limits: { longerSide: number; heavyFrom: number }) {
  try {
    const image = await createImageBitmap(new Blob([bytes]))
    const longer = Math.max(image.width, image.height)
    const scale = longer > limits.longerSide || bytes.length > limits.heavyFrom ? limits.longerSide / longer : 1
    const scaled = (side: number) => Math.max(1, Math.round(side * scale))
    const canvas = draw(image, scaled(image.width), scaled(image.height))
    image.close()
    const png = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/png'))
    return png ? new Uint8Array(await png.arrayBuffer()) : bytes
  } catch {
    return bytes
  }
}

import { type ImageLimits, scaleImage } from './image-scaling'

export interface PickedFile {
  name: string
  /** As the device says; may be empty. */
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

/**
 * A whole photograph does not get over a slow line before the server hangs up. Within these, text on a photographed
 * paper stays readable.
 */
const usualLimits: ImageLimits = { maxWidth: 2200, quality: 88 }

/**
 * One file of these extensions ("pdf", "jpg"), or nothing when the person closes the picker. Browsers let people
 * choose another kind all the same, so a caller that depends on it looks at the name. A picture is scaled as by
 * `pickImage`.
 * Call it straight from the press of a button: a browser opens no picker later.
 */
export async function pickDocument(extensions: string[], limits = usualLimits): Promise<PickedFile | null> {
  const file = await pick({ accept: extensions.map(extension => `.${extension}`).join() })
  return file && mayBePicture(file) ? ((await scaleImage(file, limits)) ?? file) : file
}

/** One picture, scaled to the limits. One that this browser cannot read comes as it is. */
export async function pickImage(source: 'camera' | 'gallery', limits = usualLimits): Promise<PickedFile | null> {
  const file = await pick({ accept: 'image/*', ...(source === 'camera' && { capture: 'environment' }) })
  return file && ((await scaleImage(file, limits)) ?? file)
}

const mayBePicture = ({ type }: PickedFile) => !type || type.startsWith('image/')

/** Every browser with the one has the other, which shows in no other way. */
const tellsOfCancel = 'fromAsync' in Array

/** A touch on the page tells that the picker is closed. But a photo that was just taken may still be on its way then. */
function endAtTouch(input: HTMLInputElement) {
  const opened = performance.now()
  const onTouch = () => {
    if (performance.now() - opened < 1000) return
    removeEventListener('touchstart', onTouch, true)
    setTimeout(() => input.isConnected && input.onchange?.(new Event('cancel')), 4000)
  }
  addEventListener('touchstart', onTouch, true)
}

function pick(options: { accept: string; capture?: string }) {
  return new Promise<PickedFile | null>((resolve, reject) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...options })
    input.onchange = () => {
      input.remove()
      const file = input.files?.[0]
      if (!file) return resolve(null)
      const { name, type } = file
      file.arrayBuffer().then(buffer => resolve({ name, type, bytes: new Uint8Array(buffer) }), reject)
    }
    input.oncancel = input.onchange
    if (!tellsOfCancel) endAtTouch(input)
    // Some browsers forget an input that is not on the page.
    document.body.append(input)
    input.click()
  })
}

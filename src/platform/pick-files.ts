import { type ImageLimits, scaleImage } from './image-scaling'

export interface PickedFile {
  name: string
  /** As the device says; may be empty. */
  type: string
  bytes: Uint8Array<ArrayBuffer>
}

/**
 * One file of these extensions ("pdf", "jpg"), or nothing when the person closes the picker. Browsers let people
 * choose another kind all the same, so a caller that depends on it looks at the name.
 * Call it straight from the press of a button: a browser opens no picker later.
 */
export function pickDocument(extensions: string[]): Promise<PickedFile | null> {
  return pick({ accept: extensions.map(extension => `.${extension}`).join() })
}

/** One picture, scaled to the limits if there are any. One that this browser cannot read comes as it is. */
export async function pickImage(source: 'camera' | 'gallery', limits?: ImageLimits): Promise<PickedFile | null> {
  const file = await pick({ accept: 'image/*', ...(source === 'camera' && { capture: 'environment' }) })
  return (file && limits && (await scaleImage(file, limits))) ?? file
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
    // Some browsers forget an input that is not on the page.
    document.body.append(input)
    input.click()
  })
}

import { ask } from '@/ui/dialogs/ask'
import type { PreviewedFile } from './secure-file-preview'

/** Shows a protected file over the page. Done when the person closes it. */
export async function showSecureFilePreview(file: PreviewedFile) {
  const { SecureFilePreview } = await import('./secure-file-preview')
  await ask(SecureFilePreview, file)
}

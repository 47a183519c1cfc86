import { previewErrorMessage } from '@/core/files/secure-files'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import type { PreviewedFile } from './secure-file-preview'

/** Shows a protected file over the page. Done when the person closes it. */
export async function showSecureFilePreview(file: PreviewedFile) {
  try {
    const { SecureFilePreview } = await import('./secure-file-preview')
    await ask(SecureFilePreview, file)
  } catch {
    showSnack(previewErrorMessage(), { tone: 'danger' })
  }
}

import { useEffect, useRef, useState } from 'react'
import { saveBytesToDownloads } from '@/core/files/export-file'
import { UserFacingError } from '@/core/http/api-exception'
import { showSnack } from '@/ui/feedback/snack'

export interface ExportFile {
  /** With its extension. */
  name: string
  bytes: Uint8Array
}

interface ExportTexts {
  done: (savedName: string) => string
  /** `reason` is one Arabic sentence. */
  failed: string | ((reason: string) => string)
  /** The reason when nothing reached the downloads. */
  unsaved?: string
}

const mimeTypes = new Map([
  ['pdf', 'application/pdf'],
  ['csv', 'text/csv'],
  ['xls', 'application/vnd.ms-excel'],
])

/**
 * Builds a file, saves it into the downloads and says how that went; one at a time, however often it is pressed.
 * Whoever leaves the page meanwhile still gets the file, without a message.
 *
 *     const exporting = useExport(async (invoice: Invoice) => ({ name: 'invoice.pdf', bytes: await toPdf(…) }), {
 *       done: name => `تم حفظ الفاتورة: ${name}`,
 *       failed: reason => `تعذر تصدير الفاتورة: ${reason}`,
 *     })
 *     <AppButton label="PDF" busy={exporting.busyWith(invoice)} onPress={() => exporting.run(invoice)} />
 */
export function useExport<Args extends unknown[]>(
  build: (...args: Args) => ExportFile | Promise<ExportFile>,
  { done, failed, unsaved = 'تعذر حفظ الملف في مجلد التنزيلات' }: ExportTexts,
) {
  const [running, setRunning] = useState<Args | null>(null)
  const page = useRef({ isShown: true, isExporting: false }).current
  useEffect(
    () => () => {
      page.isShown = false
    },
    [page],
  )

  async function run(...args: Args) {
    if (page.isExporting) return
    page.isExporting = true
    setRunning(args)
    try {
      const { name, bytes } = await build(...args)
      const saved = await saveBytesToDownloads(bytes, name, { mimeType: mimeTypes.get(name.replace(/.*\./, '')) })
      if (!saved.exists) throw new Error(unsaved)
      if (page.isShown) showSnack(done(saved.fileName), { tone: 'success' })
    } catch (error) {
      const message = typeof failed === 'string' ? failed : failed(UserFacingError.message(error))
      if (page.isShown) showSnack(message, { tone: 'danger' })
    } finally {
      page.isExporting = false
      setRunning(null)
    }
  }

  return { run, busy: running !== null, busyWith: (first: Args[0]) => running !== null && running[0] === first }
}

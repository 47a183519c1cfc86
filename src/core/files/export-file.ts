import { type Downloads, downloads } from '@/platform/downloads'

const directory = '/storage/emulated/0/Download'
const defaultName = 'brintova-export'

export interface ExportedFile {
  path: string
  fileName: string
  exists: boolean
  length: number
}

interface ExportOptions {
  mimeType?: string
  to?: Downloads
}

/** Arabic, digits and dots stay; what a file system refuses, and white space, becomes one hyphen. */
export function safeExportFileName(name: string) {
  return name.trim().replace(/[\\/:*?"<>|\s-]+/g, '-') || defaultName
}

/** Writes under a name that is still free: report.pdf, report-2.pdf, report-3.pdf, … */
export async function saveBytesToDownloads(bytes: Uint8Array, fileName: string, options: ExportOptions = {}) {
  const path = await uniquePath(safeExportFileName(fileName), options.to ?? downloads)
  return saveBytesToPath(bytes, path, options)
}

/** Replaces what stands at the path. An export that left nothing behind has no length. */
export async function saveBytesToPath(
  bytes: Uint8Array,
  wanted: string,
  options: ExportOptions = {},
): Promise<ExportedFile> {
  const path = wanted.trim()
  if (!path) return saveBytesToDownloads(bytes, `${defaultName}.bin`, options)
  const length = await (options.to ?? downloads).write(path, bytes, options.mimeType)
  return { path, fileName: path.split(/[\\/]/).pop() ?? path, exists: length > 0, length }
}

async function uniquePath(name: string, to: Downloads) {
  const dot = name.lastIndexOf('.')
  const [base, extension] = dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, '']
  for (let number = 1; number < 1000; number += 1) {
    const path = `${directory}/${base}${number > 1 ? `-${number}` : ''}${extension}`
    if (!(await to.exists(path))) return path
  }
  return `${directory}/${Date.now()}-${name}`
}

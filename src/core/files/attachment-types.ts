/** The kinds of files that people may attach, by the endings of their names. */
export const attachmentTypes: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  pdf: 'application/pdf',
}

/** Nothing for a file of another kind. */
export const attachmentTypeOf = (fileName: string) =>
  attachmentTypes[/\.([^.]*)$/.exec(fileName.toLowerCase())?.[1] ?? '']

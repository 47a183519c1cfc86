/** Where the files go that the app writes for people. */
export interface Downloads {
  exists(path: string): Promise<boolean>
  /** Gives the number of bytes written. */
  write(path: string, bytes: Uint8Array, mimeType?: string): Promise<number>
}

/** A browser chooses the folder, renames doubles itself and doesn't tell how it went. */
export const downloads: Downloads = {
  exists: async () => false,
  async write(path, bytes, mimeType = 'application/octet-stream') {
    const link = document.createElement('a')
    link.download = path.replace(/.*\//, '')
    link.href = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mimeType }))
    link.click()
    // The browser reads it after the click, on a slow phone long after.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
    return bytes.length
  },
}

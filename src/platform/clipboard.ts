/**
 * Copies a text and tells whether that worked. A browser refuses a copy that comes long after the press of the
 * button, so a text that is still being loaded is handed over as a promise; if that fails, so does this.
 */
export async function copyText(text: string | Promise<string>): Promise<boolean> {
  try {
    if (typeof text === 'string') {
      await navigator.clipboard.writeText(text)
    } else {
      const blob = text.then(ready => new Blob([ready], { type: 'text/plain' }))
      blob.catch(() => {})
      await navigator.clipboard.write([new ClipboardItem({ 'text/plain': blob })])
    }
    return true
  } catch {
    return copyTheOldWay(await text)
  }
}

/** The browsers inside other apps often have no other. */
function copyTheOldWay(text: string) {
  let copied = false
  const fill = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text)
    event.preventDefault()
    copied = true
  }
  document.addEventListener('copy', fill)
  const done = document.execCommand('copy')
  document.removeEventListener('copy', fill)
  return done && copied
}

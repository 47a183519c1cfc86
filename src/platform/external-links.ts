/**
 * Hands a phone number, a mail address or a web page to the app that is made for it, and tells whether it could.
 * Addresses may come from the server or from other people: no other kind is opened.
 */
export function openExternal(address: string): boolean {
  const protocol = /^\s*([a-z]+:)/i.exec(address)?.[1]?.toLowerCase() ?? ''
  if (!['tel:', 'mailto:', 'https:'].includes(protocol)) return false
  const link = document.createElement('a')
  link.href = address
  link.rel = 'noopener noreferrer'
  if (protocol === 'https:') link.target = '_blank'
  link.click()
  return true
}

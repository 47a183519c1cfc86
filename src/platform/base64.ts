export function toBase64(bytes: Uint8Array) {
  const parts: string[] = []
  // In pieces of whole triples, because one call takes only so many bytes. `apply` is many times faster here than a spread.
  for (let at = 0; at < bytes.length; at += 0x6000) {
    const piece = bytes.subarray(at, at + 0x6000) as unknown as number[]
    parts.push(btoa(String.fromCharCode.apply(null, piece)))
  }
  return parts.join('')
}

/** Throws when the text is no Base64. */
export function fromBase64(text: string) {
  const binary = atob(text)
  const bytes = new Uint8Array(binary.length)
  for (let at = 0; at < binary.length; at += 1) bytes[at] = binary.charCodeAt(at)
  return bytes
}

import { isMap } from '@/core/read/read'

/** Any value of a reply as one line to read: {days: 7, kinds: [a, b]}. */
export function plainText(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(plainText).join(', ')}]`
  if (!isMap(value)) return String(value ?? '—')
  const entries = Object.entries(value).map(([key, inner]) => `${key}: ${plainText(inner)}`)
  return `{${entries.join(', ')}}`
}

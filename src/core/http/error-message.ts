import { isMap } from '@/core/read/read'

const joined = (texts: string[]) => [...new Set(texts)].join('، ')
const technical = new Set(['stack', 'exception', 'raw_message', 'rawmessage', 'sql', 'query'])

/** The text of a refused request's body that may be meant for people; empty when there is none. */
export function errorMessageOf(body: unknown): string {
  if (typeof body === 'string') return body.trim()
  if (Array.isArray(body)) return body.map(errorMessageOf).filter(Boolean).join('، ')
  if (!isMap(body)) return ''
  const details = isMap(body.details) ? body.details : {}
  // What is wrong with a field says more than the general message beside it.
  const fields = [body.errors, details.errors, details.fieldErrors, details.violations, details.issues]
  for (const field of fields) {
    const text = fieldErrorsOf(field)
    if (text) return text
  }
  return errorMessageOf(body.message) || errorMessageOf(body.error)
}

function fieldErrorsOf(value: unknown): string {
  if (typeof value === 'string') return looksLikeMachineErrorCode(value) ? '' : value.trim()
  if (Array.isArray(value)) return value.map(fieldErrorsOf).filter(Boolean).join('، ')
  if (!isMap(value)) return ''
  const readable = Object.entries(value).filter(([key]) => !technical.has(key.trim().toLowerCase()))
  return joined(readable.map(([, one]) => fieldErrorsOf(one)).filter(Boolean))
}

function looksLikeMachineErrorCode(text: string) {
  const code = text.trim()
  if (!code || /\s/.test(code)) return false
  return /[._]/.test(code) || (/^[A-Z0-9:-]+$/.test(code) && /[A-Z]/.test(code))
}

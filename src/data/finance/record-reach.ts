import { firstRead, isMap, type JsonMap, toNumber } from '@/core/read/read'
import { usableText } from '@/core/read/records'

/** Every plain value of a record under its own key, however deep it lies. The shallowest holds. */
function flattened(record: JsonMap) {
  const flat: Record<string, unknown> = Object.create(null)
  const waiting: object[] = [record]
  for (const level of waiting) {
    for (const [key, value] of Object.entries(level)) {
      if (isMap(value) || Array.isArray(value)) waiting.push(value)
      else if (!(key in flat)) flat[key] = value
    }
  }
  return flat
}

const nonZero = (value: unknown) => toNumber(typeof value === 'string' ? value.replaceAll(',', '') : value) || null

/** Readers for finance records, whose values may stand under many keys and at any depth. The record is walked once. */
export function reachInto(record: JsonMap) {
  const flat = flattened(record)
  return {
    /** The record's own keys and dotted paths: the only safe reach for identifiers and review marks. */
    own: (...keys: string[]) => firstRead(record, keys, usableText) ?? '',
    text: (...keys: string[]) => firstRead(flat, keys, usableText) ?? '',
    /** The first that is not zero, own keys before deeper ones. */
    amount: (...keys: string[]) => firstRead(record, keys, nonZero) ?? firstRead(flat, keys, nonZero) ?? 0,
  }
}

export type Reach = ReturnType<typeof reachInto>

/** Fields that hold a file itself, or a copy of the record: neither shown nor searched. */
const isFileContent = (path: string) =>
  /base64|data_?url|\.bytes(\[|$)/i.test(path) || /(^|[._])raw(?![a-z])|Raw(?![a-z])/.test(path)

/** The plain values of a record in its order, each under its path: "items[0].name". */
export function fieldsOf(value: unknown, path = ''): [path: string, text: string][] {
  if (isFileContent(path)) return []
  if (Array.isArray(value)) return value.flatMap((one, index) => fieldsOf(one, `${path}[${index}]`))
  if (isMap(value)) return Object.entries(value).flatMap(([key, one]) => fieldsOf(one, path ? `${path}.${key}` : key))
  const text = usableText(value)
  return text && !text.startsWith('data:') ? [[path, text]] : []
}

/** A search for an amount, typed with thousands marks, finds it as the records hold it: 16,000 is 16000. */
export const withoutGrouping = (query: string) => query.replace(/([\d٠-٩])[,،٬](?=[\d٠-٩]{3}(?![\d٠-٩]))/g, '$1')

/** What a record is searched in. */
export const searchFieldsOf = ({ raw }: { raw: JsonMap }) => [...new Set(fieldsOf(raw).map(([, text]) => text))]

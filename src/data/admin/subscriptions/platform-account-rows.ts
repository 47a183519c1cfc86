import { firstText, isMap, type JsonMap, parsed } from '@/core/read/read'

const isAccount = (map: JsonMap) =>
  Boolean(
    firstText(map, 'account_number', 'account_identifier') &&
      firstText(map, 'bank_name', 'provider_name', 'account_name'),
  )

const likelyNames = [
  ...['data', 'items', 'rows', 'accounts', 'bankAccounts', 'bank_accounts', 'paymentAccounts', 'payment_accounts'],
  ...['platformAccounts', 'platform_accounts', 'results', 'records', 'payload', 'result'],
]

/** Accounts, wherever in a reply they stand. Its shape has changed more than once. */
export function accountRowsIn(value: unknown, depth = 0): JsonMap[] {
  if (depth > 10) return []
  const firstRows = (values: unknown[]) => {
    for (const one of values) {
      const rows = accountRowsIn(one, depth + 1)
      if (rows.length) return rows
    }
    return []
  }
  if (typeof value === 'string') return /^\s*(\{.*\}|\[.*\])\s*$/s.test(value) ? firstRows([parsed(value)]) : []
  if (Array.isArray(value)) {
    const rows = value.filter(isMap).filter(isAccount)
    return rows.length ? rows : firstRows(value)
  }
  if (!isMap(value)) return []
  if (isAccount(value)) return [value]
  return firstRows([...likelyNames.map(name => value[name]), ...Object.values(value)])
}

/** The outline of a reply for the log, without anybody's account in it. */
export function outlineOf(reply: unknown): string {
  const names = (map: unknown, most: number) => (isMap(map) ? Object.keys(map).slice(0, most).join(',') : '')
  if (reply === null || reply === undefined) return 'null'
  if (Array.isArray(reply)) return `List(len=${reply.length}, firstKeys=[${names(reply[0], 20)}])`
  if (!isMap(reply)) return typeof reply
  const { data } = reply
  const inner = isMap(data)
    ? `dataKeys=[${names(data, 30)}])`
    : Array.isArray(data)
      ? `dataListLen=${data.length})`
      : `dataType=${data === null ? 'null' : typeof data})`
  return `Map(topKeys=[${names(reply, 30)}], ${inner}`
}

const verbs: Record<string, string> = { POST: 'CREATE', PUT: 'UPDATE', PATCH: 'UPDATE', DELETE: 'DELETE' }
const areas = ['admin', 'merchant', 'workshop', 'finance', 'delivery', 'support', 'locations', 'driver', 'me']

const isId = (segment: string) => /\d/.test(segment) && segment !== 'i18n'
const code = (segment: string) => segment.replaceAll('-', '_').toUpperCase()
const singular = (word: string) =>
  word
    .replace(/ies$/, 'y')
    .replace(/(ch|ss)es$/, '$1')
    .replace(/([^su])s$/, '$1')

/**
 * What a write is called in the log, from its path alone: PATCH /merchant/listings/12/status is UPDATE_LISTING_STATUS
 * of the LISTING 12, and POST /admin/verifications/7/approve is APPROVE_VERIFICATION.
 */
export function describeWrite(method: string, path: string) {
  const segments = path.split('/').filter(Boolean)
  const words = segments.filter(one => !isId(one) && !areas.includes(one))
  const thing =
    words.findLast(word => singular(word) !== word || isId(segments[segments.indexOf(word) + 1] ?? '')) ??
    words[0] ??
    'account'
  const [next = '', ...rest] = segments.slice(segments.indexOf(thing) + 1)
  const detail = (isId(next) ? rest : [next, ...rest]).filter(Boolean).map(code).join('_')
  const entityType = code(singular(thing))
  const parts = method === 'POST' && detail ? [detail, entityType] : [verbs[method], entityType, detail]
  return { action: parts.filter(Boolean).join('_'), entityType, entityId: isId(next) ? next : '' }
}

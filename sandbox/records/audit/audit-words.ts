const verbs: Record<string, string> = { POST: 'CREATE', PUT: 'UPDATE', PATCH: 'UPDATE', DELETE: 'DELETE' }
const areas = ['admin', 'merchant', 'workshop', 'finance', 'delivery', 'support', 'locations', 'driver', 'me']

const isId = (segment: string) => /\d/.test(segment) && segment !== 'i18n'
const code = (segment: string) => segment.replaceAll('-', '_').toUpperCase()
const singular = (word: string) =>
  word
    .replace(/ies$/, 'y')
    .replace(/(ch|ss)es$/, '$1')
    .replace(/([^su])s$/, '$1')

/** What is addressed by a key of any shape, in place of an id. */
const keyed = {
  '/admin/i18n/catalog/': 'TRANSLATION',
  '/admin/settings/': 'SETTING',
  '/admin/feature-flags/': 'FEATURE_FLAG',
}

/**
 * What a write is called in the log, from its path alone: PATCH /merchant/listings/12/status is UPDATE_LISTING_STATUS
 * of the LISTING 12, and POST /admin/verifications/7/approve is APPROVE_VERIFICATION.
 */
export function describeWrite(method: string, path: string) {
  for (const [start, entityType] of Object.entries(keyed)) {
    if (path.startsWith(start))
      return { action: `UPDATE_${entityType}`, entityType, entityId: path.slice(start.length) }
  }
  const segments = path
    .replace(/\/organizations\/[^/]+(?=\/inventory)/, '')
    .split('/')
    .filter(Boolean)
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

const arabicVerbs: Record<string, string> = { CREATE: 'أضاف', UPDATE: 'عدّل', DELETE: 'حذف' }

const arabicThings: Record<string, string> = {
  TRANSLATION: 'نصاً في الترجمة',
  SETTING: 'إعداداً',
  FEATURE_FLAG: 'ميزة',
  LISTING: 'عرض منتج',
  SERVICE: 'خدمة',
  BOOKING: 'حجزاً',
  EMPLOYEE: 'موظفاً',
  MESSAGE: 'رسالة',
  STATE: 'محافظة',
  CITY: 'مدينة',
  DISTRICT: 'مديرية',
  AREA: 'منطقة',
  DELIVERY_ZONE: 'نطاق توصيل',
  MAKE: 'شركة سيارات',
  MODEL: 'موديل سيارة',
  VARIANT: 'فئة سيارة',
}

/** The server's own sentence, for the kinds of things that the app has no word for. */
export function sentenceOf(actorName: string, { action, entityType }: { action: string; entityType: string }) {
  const verb = arabicVerbs[action.split('_')[0] ?? '']
  const thing = action.endsWith('DELIVERY_FEE') ? 'رسوم التوصيل' : arabicThings[entityType]
  return verb && thing ? `${actorName} ${verb} ${thing}` : undefined
}

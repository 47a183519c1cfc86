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

/** Paths whose last noun is not what they change: a review of a workshop adds no workshop. */
const reworded: [words: RegExp, meant: string][] = [
  [/\/organizations\/[^/]+(?=\/inventory)/, ''],
  [/^\/reviews\/(products|merchants|services|workshops)$/, '/reviews'],
  [/\/favorites\/listings\/([^/]+).*/, '/favorites/$1'],
  [/\/subscriptions\/accounts/, '/bank-accounts'],
  [/\/from-booking\/.*/, ''],
]

/**
 * What a write is called in the log, from its path alone: PATCH /merchant/listings/12/status is UPDATE_LISTING_STATUS
 * of the LISTING 12, and POST /admin/verifications/7/approve is APPROVE_VERIFICATION.
 */
export function describeWrite(method: string, path: string) {
  for (const [start, entityType] of Object.entries(keyed)) {
    if (path.startsWith(start))
      return { action: `UPDATE_${entityType}`, entityType, entityId: path.slice(start.length) }
  }
  const segments = reworded
    .reduce((text, [words, meant]) => text.replace(words, meant), path)
    .split('/')
    .filter(Boolean)
  const words = segments.filter(one => !isId(one) && !areas.includes(one) && one !== 'require-documents')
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

const sentences: Record<string, string> = {
  UPDATE_CITY_DELIVERY_FEE: 'عدّل رسوم التوصيل',
  ADJUST_INVENTORY: 'عدّل كمية في المخزون',
  TRANSFER_INVENTORY: 'حوّل مخزوناً بين الفروع',
  SUSPEND_VERIFICATION: 'أوقف مزوداً',
  REQUIRE_DOCUMENTS_VERIFICATION: 'طلب مستندات إضافية',
  UPDATE_ORDER_CANCEL: 'ألغى طلباً',
  DELETE_REVIEW_REPLY: 'حذف رده على تقييم',
  DELETE_CHAT_BLOCK: 'رفع الحظر عن محادثة',
  CANCEL_DELETE_REQUEST: 'تراجع عن حذف حسابه',
  INTEGRITY_CHECKPOINT_AUDIT_LOG: 'أنشأ نقطة تحقق لسجل التدقيق',
}

/** The server's own sentence, where the verb and the thing alone would not tell what happened. */
export const sentenceOf = (actorName: string, { action }: { action: string }) =>
  sentences[action] && `${actorName} ${sentences[action]}`

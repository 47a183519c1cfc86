import { plainText } from '@/core/format/plain-text'
import { camelCase, toWhole } from '@/core/read/read'
import { auditEntityLabel } from '@/data/organizations/audit-labels'
import { type AuditEntry, auditText } from './audit-entry'

/** Outcomes, each with the words that lead to it. The first row that has a word in the text decides. */
type Rules<Outcome> = readonly (readonly [outcome: Outcome, ...words: string[]])[]

function decide<Outcome>(rules: Rules<Outcome>, ...texts: string[]) {
  const text = texts.join(' ').toLowerCase()
  return rules.find(([, ...words]) => words.some(word => text.includes(word)))?.[0]
}

export const actorTypeLabels = {
  ADMIN: 'إدارة',
  CUSTOMER: 'عميل',
  MERCHANT: 'تاجر',
  WORKSHOP: 'صاحب ورشة',
  EMPLOYEE: 'موظف',
  SYSTEM: 'النظام',
}

const actorTypes: Rules<keyof typeof actorTypeLabels> = [
  ['EMPLOYEE', 'branch_manager'],
  ['ADMIN', 'admin', 'manager'],
  // Before their employers, whom their roles name too: "workshop_employee".
  ['EMPLOYEE', 'employee', 'staff', 'branch_user'],
  ['CUSTOMER', 'customer', 'client'],
  ['MERCHANT', 'merchant', 'seller', 'store_owner'],
  ['WORKSHOP', 'workshop', 'garage'],
]

/** The action comes last: a customer who writes to an administrator is no administrator. */
export const actorTypeFrom = ({ actorRole, metadata, action }: AuditEntry) =>
  decide(actorTypes, actorRole) ??
  decide(actorTypes, auditText(metadata, 'actorType', 'userType', 'role')) ??
  decide(actorTypes, action) ??
  'SYSTEM'

export type AuditCategory = 'ALL' | 'AUTH' | 'ORDERS' | 'ACCOUNTS' | 'PRODUCTS' | 'FINANCE' | 'PROVIDERS' | 'SECURITY'

const categories: Rules<AuditCategory> = [
  ['AUTH', 'login', 'logout', 'otp', 'auth', 'password', 'session'],
  ['ORDERS', 'order', 'checkout', 'cart', 'طلب'],
  ['ACCOUNTS', 'user', 'account', 'customer', 'profile', 'register', 'verification'],
  ['PRODUCTS', 'product', 'inventory', 'stock', 'price', 'catalog'],
  ['FINANCE', 'payment', 'wallet', 'finance', 'refund', 'settlement', 'payout', 'transaction', 'invoice'],
  ['PROVIDERS', 'store', 'merchant', 'workshop', 'organization', 'branch', 'provider'],
  ['SECURITY', 'permission', 'role', 'admin', 'security', 'policy', 'delete', 'suspend', 'block'],
]

export const categoryForAction = ({ action, method, path, entityType }: AuditEntry) =>
  decide(categories, action, method, path, entityType) ?? 'ALL'

const severities = ['CRITICAL', 'HIGH', 'MEDIUM', 'LOW'] as const
export type Severity = (typeof severities)[number]

const severityWords: Rules<Severity> = [
  ['CRITICAL', 'delete', 'remove', 'revoke', 'permission', 'role', 'admin_granted', 'suspend', 'blocked'],
  ['HIGH', 'refund', 'payout', 'settlement', 'payment_approved', 'reject', 'approve', 'verification', 'failed_login'],
  ['MEDIUM', 'create', 'update', 'edit', 'order', 'product', 'price', 'stock', 'login'],
]

// Everybody has roles, so what says who acted would make every entry critical.
const saysWhoActed = (key: string) => /^(actor([A-Z].*)?|user|userType|roles?)$/.test(camelCase(key))

export function severityForAction({ action, entityType, metadata, result, statusCode }: AuditEntry): Severity {
  const said = auditText(metadata, 'severity', 'riskLevel', 'priority').toUpperCase()
  const stated = severities.find(level => level === said)
  if (stated) return stated
  const status = toWhole(statusCode) ?? 0
  if (result === 'FAILED' || status >= 500) return 'HIGH'
  if (status >= 400) return 'MEDIUM'
  const details = Object.entries(metadata).flatMap(([key, value]) => (saysWhoActed(key) ? [] : plainText(value)))
  return decide(severityWords, action, entityType, result, ...details) ?? 'LOW'
}

const entities: Rules<string> = [
  ['طلب', 'order'],
  ['عملية مالية', 'payment', 'transaction'],
  ['استرداد', 'refund'],
  ['تسوية', 'settlement'],
  ['منتج', 'product'],
  ['مخزون', 'inventory', 'stock'],
  ['حساب مستخدم', 'user', 'account'],
  ['طلب اعتماد', 'verification'],
  ['متجر/تاجر', 'store', 'organization', 'merchant'],
  ['ورشة', 'workshop'],
  ['فرع', 'branch'],
  ['كوبون', 'coupon'],
  ['حملة', 'campaign'],
  ['تذكرة دعم', 'support', 'ticket'],
  ['تقييم', 'review'],
  ['شكوى', 'complaint'],
  ['صلاحية', 'role', 'permission'],
]

export function entityLabel(entityType: string) {
  if (!entityType || entityType === '-') return 'عملية'
  const code = entityType.toUpperCase()
  const named = auditEntityLabel(code)
  const own = named === code ? undefined : named
  // One word of a longer code misleads: a BANK_ACCOUNT is no user's account.
  if (own && code.includes('_')) return own
  return decide(entities, entityType) ?? own ?? entityType.replaceAll('_', ' ')
}

const signedIn = 'سجل الدخول إلى النظام'

/** A phrase that ends with a space is followed by what was acted on. */
const phrases: Rules<string> = [
  [signedIn, 'login'],
  ['سجل الخروج من النظام', 'logout'],
  ['أنشأ حساب جديد', 'register', 'created_account', 'signup'],
  ['أضاف ', 'create', 'added'],
  ['عدّل ', 'update', 'edit', 'changed'],
  ['حذف ', 'delete', 'remove'],
  ['اعتمد ', 'approve', 'accepted'],
  ['رفض ', 'reject', 'declined'],
  ['نفّذ عملية دفع', 'pay', 'paid'],
  ['نفّذ عملية استرداد', 'refund'],
  ['نفّذ عملية على طلب', 'order'],
]

export function actionPhrase({ action, entityType, result }: AuditEntry) {
  const phrase = decide(phrases, action, entityType) ?? 'نفّذ عملية في النظام'
  if (phrase === signedIn && /fail/i.test(`${action} ${result}`)) return 'فشل في تسجيل الدخول إلى النظام'
  return phrase.endsWith(' ') ? phrase + entityLabel(entityType) : phrase
}

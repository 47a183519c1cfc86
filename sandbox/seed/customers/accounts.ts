/*
 * Keeps, for each world, what is stored beside a person: account details and reward points,
 * together with the privacy policy text. Both lookups work the same way: they return the record on
 * file, or put a blank one on file and return that. Callers therefore hold the stored object
 * itself, and a change to its fields is seen by the next lookup for the same world and person.
 */
import { days, fromNow, perWorld, type World } from '../../server/world'
import { castId } from '../people'

/** What belongs to one person's account and is kept only when it differs from the usual. */
export interface Account {
  avatarUrl: string | null
  password: string | null
  emailVerifiedAt: string | null
  settings: Record<string, unknown>
  settingsChangedAt: string | null
  acceptedPolicyAt: string | null
  deletion: { reason: string; requestedAt: string; scheduledFor: string } | null
}

/**
 * Starts empty: records appear here only once accountOf is asked for a person.
 */
const accounts = perWorld(() => new Map<string, Account>())

export function accountOf(world: World, personId: string) {
  const known = accounts(world).get(personId)
  if (known) return known
  const account: Account = {
    avatarUrl: null,
    password: null,
    emailVerifiedAt: null,
    settings: {},
    settingsChangedAt: null,
    acceptedPolicyAt: null,
    deletion: null,
  }
  // Stored before it is returned, otherwise changes made to a first-time record would be lost at
  // the next call.
  accounts(world).set(personId, account)
  return account
}

/**
 * Also published as deletion_grace_days in the policy below, so both change together.
 */
export const deletionGraceDays = 30

export const privacyPolicy = {
  version: '2026-01',
  title: 'سياسة الخصوصية',
  summary: 'نجمع ما نحتاجه لتوصيل قطعك وحماية حسابك، ولا نبيع بياناتك لأحد.',
  body: '# بياناتك في برنتوفا\n## ما نحفظه\nنحفظ اسمك ورقم جوالك وعناوينك لتوصيل الطلبات.\n## من يراه\nيرى المتجر اسمك وعنوان الطلب فقط.\n## حقوقك\nيمكنك طلب حذف حسابك في أي وقت من إعدادات الحساب.',
  effective_at: '2026-01-01T00:00:00Z',
  deletion_grace_days: deletionGraceDays,
  retained_record_categories: ['orders_and_invoices', 'payments_and_refunds', 'support_returns_and_disputes'],
}

export interface Rewards {
  points: number
  /** The newest first. */
  loyalty: { points: number; transaction_type: string; reference_type: string; created_at: string }[]
}

/** Points; who is not in here yet has none. */
const rewards = perWorld(world => {
  const at = (daysAgo: number) => fromNow(world, -days(daysAgo))
  // The points are a total of their own and are not summed from the entries: 240 + 400 = 640 has
  // to be kept in step by hand.
  const customer: Rewards = {
    points: 640,
    loyalty: [
      { points: 240, transaction_type: 'EARN', reference_type: 'ORDER', created_at: at(4) },
      { points: 400, transaction_type: 'EARN', reference_type: 'ORDER', created_at: at(26) },
    ],
  }
  return new Map([[castId('customer'), customer]])
})

export function rewardsOf(world: World, personId: string) {
  const known = rewards(world).get(personId)
  if (known) return known
  const none: Rewards = { points: 0, loyalty: [] }
  rewards(world).set(personId, none)
  return none
}

import { first, firstText, isMap, type JsonMap, toDate, toMap, toNumber, toText, toWhole } from '@/core/read/read'

const isTrue = (value: unknown) =>
  typeof value === 'number' ? value !== 0 : toText(value).trim().toLowerCase() === 'true'
const texts = (value: unknown) => (Array.isArray(value) ? value.map(toText) : [])
const days = (value: unknown) => Math.trunc(toNumber(value) ?? 30)

/** By which phone and e-mail the account is known, and whether they were proved. */
export type CustomerIdentityModel = ReturnType<typeof CustomerIdentityModel.fromApi>

export const CustomerIdentityModel = {
  fromApi: (map: JsonMap) => ({
    id: firstText(map, 'id'),
    phone: firstText(map, 'phone'),
    phoneMasked: firstText(map, 'phone_masked'),
    email: firstText(map, 'email'),
    emailMasked: firstText(map, 'email_masked'),
    isPhoneVerified: isTrue(map.is_phone_verified),
    isEmailVerified: isTrue(map.is_email_verified),
    phoneVerifiedAt: toDate(map.phone_verified_at),
    emailVerifiedAt: toDate(map.email_verified_at),
    identityVersion: toWhole(map.identity_version) ?? 1,
    status: firstText(map, 'status'),
    passwordEnabled: isTrue(map.password_enabled),
    lastLoginAt: toDate(map.last_login_at),
  }),
}

/** A request to delete the account waits some days, and longer while records must be kept. */
export type AccountDeletionStatusModel = ReturnType<typeof AccountDeletionStatusModel.fromApi>

export const AccountDeletionStatusModel = {
  fromApi(map: JsonMap) {
    const hold = toMap(map.retention_hold)
    const status = firstText(map, 'status') || 'NONE'
    const held = hold.active ?? map.retentionHoldActive
    const inHold = (key: string, flatKey: string) => (isMap(map.retention_hold) ? hold[key] : map[flatKey])
    return {
      status,
      isPending: status.toUpperCase() === 'PENDING',
      scheduledFor: toDate(first(map, 'deletion_scheduled_for', 'scheduled_for')),
      graceDays: days(first(map, 'grace_days')),
      retentionHoldActive: isTrue(held) || held === '1',
      retentionHoldReasons: texts(inHold('reasons', 'retentionHoldReasons')),
      retentionHoldLastCheckedAt: toDate(inHold('last_checked_at', 'retentionHoldLastCheckedAt')),
    }
  },
}

export type PrivacyPolicyModel = ReturnType<typeof PrivacyPolicyModel.fromApi>

export const PrivacyPolicyModel = {
  fromApi: (map: JsonMap) => ({
    version: firstText(map, 'version'),
    title: firstText(map, 'title'),
    summary: firstText(map, 'summary'),
    body: firstText(map, 'body'),
    effectiveAt: toDate(map.effective_at),
    accepted: isTrue(map.accepted),
    acceptedAt: toDate(map.accepted_at),
    deletionGraceDays: days(map.deletion_grace_days),
    /** What must be kept even when an account is deleted. */
    retainedRecordCategories: texts(map.retained_record_categories),
  }),
}

import { ApiException, UserFacingError } from '@/core/http/api-exception'

const accountTypeConflict = /^(auth\.business_account_type_conflict|BUSINESS_ACCOUNT_TYPE_CONFLICT)$/
const sentences: [RegExp, string][] = [
  [/^(auth\.phone_not_registered|PHONE_NOT_REGISTERED)$/, 'رقم الهاتف غير مسجل. أنشئ حسابًا جديدًا أولًا.'],
  [
    /^(auth\.phone_already_registered|PHONE_ALREADY_REGISTERED)$/,
    'رقم الهاتف مستخدم بالفعل. سجّل الدخول أو استخدم رقمًا آخر.',
  ],
  [accountTypeConflict, 'هذا الرقم مرتبط بنوع نشاط تجاري مختلف. يجب أن يكون حساب التاجر وحساب الورشة برقمين منفصلين.'],
  [/^BUSINESS_ROLE_TYPE_CONFLICT$/, 'لا يمكن جمع صلاحيات التاجر والورشة في نفس الحساب.'],
  [/^(auth\.)?otp_expired$/i, 'انتهت صلاحية الرمز. اطلب رمزًا جديدًا.'],
  [/^Authentication token is invalid$/, 'انتهت الجلسة. سجّل الدخول من جديد.'],
  [/^You do not have permission to perform this action$/, 'لا تملك صلاحية تنفيذ هذا الإجراء بهذا الحساب.'],
]

/** Why a sign-in or a registration failed, in one sentence. */
export function authErrorMessage(error: unknown) {
  const message = error instanceof ApiException ? error.message.trim() : ''
  return sentences.find(([pattern]) => pattern.test(message))?.[1] ?? UserFacingError.message(error)
}

/** One phone number cannot have a store and a workshop; such a session is of no use. */
export const isAccountTypeConflict = (error: unknown) =>
  error instanceof ApiException && accountTypeConflict.test(error.message.trim())

/*
 * Checks how failures become Arabic text a user can read, in three tables: an `ApiException` with
 * a status, any thrown value with a fallback, and a raw response body. Together they fix which
 * messages pass through and which are replaced.
 */
import { expect, test } from 'vitest'
import { ApiException, UserFacingError } from './api-exception'
import { errorMessageOf } from './error-message'

const checkInput = 'راجع البيانات المدخلة ثم حاول مرة أخرى.'
const generic = 'تعذر إكمال العملية. حاول مرة أخرى.'
const conflict = 'تعذر تنفيذ العملية بسبب تعارض في البيانات الحالية. حدّث البيانات وحاول مرة أخرى.'
/**
 * Sits exactly on the length limit: 180 letters are shown unchanged with status 409, while one
 * more gives the conflict text.
 */
const longest = 'ا'.repeat(180)

// The message can outrank the status, as Unauthorized with 409 still reads as an expired session.
// Otherwise readable Arabic is kept, and technical text falls back to wording chosen by status.
test.each([
  ['HTTP 401', 401, 'انتهت الجلسة. سجّل الدخول مرة أخرى للمتابعة.'],
  ['Unauthorized', 409, 'انتهت الجلسة. سجّل الدخول مرة أخرى للمتابعة.'],
  ['المنتج غير موجود', 404, 'المنتج غير موجود'],
  ['Cannot PATCH /api/v1/users/7', 404, 'المعلومة المطلوبة لم تعد موجودة. حدّث الصفحة.'],
  ['Conflict', 409, conflict],
  ['الكمية المتاحة (3)', 409, 'الكمية المتاحة (3)'],
  ['Exception: الكوبون منتهي', 422, 'الكوبون منتهي'],
  ['البيانات المُدخلة', 422, 'البيانات المُدخلة'],
  ['البيانات المدخلة غير صحيحة', 422, checkInput],
  ['validation.phone', 400, checkInput],
  ['gateway timeout', 503, 'الخدمة غير متاحة مؤقتًا. حاول مرة أخرى بعد قليل.'],
  [longest, 409, longest],
  [`${longest}ا`, 409, conflict],
  ['فشل {"id":1}', undefined, generic],
  ['common.error.unexpected', undefined, generic],
])('%s with status %s reads as %s', (message, statusCode, text) => {
  expect(new ApiException(message, { statusCode }).userMessage).toBe(text)
})

// Arabic letters inside a `SyntaxError` do not make it readable, and an empty `ApiException` gives
// its own generic text, not the fallback.
test.each([
  [new Error('Exception: اختر الفرع أولًا'), 'اختر الفرع أولًا'],
  [new SyntaxError('Unexpected token < in JSON'), 'تعذر التحميل'],
  [new SyntaxError(`Unexpected token 'م', "مرحبا" is not valid JSON`), 'تعذر التحميل'],
  [new TypeError("Cannot read properties of undefined (reading 'id')"), 'تعذر التحميل'],
  [new Error('raw query failed'), 'تعذر التحميل'],
  [undefined, 'تعذر التحميل'],
  [new ApiException(''), generic],
])('%s is told as %s', (error, text) => {
  expect(UserFacingError.message(error, { fallback: 'تعذر التحميل' })).toBe(text)
})

// Field errors win over the message, but codes and stacks are skipped; several parts are joined
// with an Arabic comma.
test.each([
  [{ errors: { phone: ['الرقم مستخدم'] }, message: 'Bad input' }, 'الرقم مستخدم'],
  [{ errors: { stack: 'at x', code: 'PHONE_TAKEN' }, message: 'الرقم مستخدم' }, 'الرقم مستخدم'],
  [{ details: { fieldErrors: [{ field: 'اسم', message: 'مطلوب جدا' }] } }, 'اسم، مطلوب جدا'],
  [{ message: '', error: ['أ', 'ب'] }, 'أ، ب'],
  ['  نص ', 'نص'],
  [17, ''],
])('the readable part of %j', (body, text) => {
  expect(errorMessageOf(body)).toBe(text)
})

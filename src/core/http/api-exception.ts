// What a person may read when something failed: short Arabic sentences, never the machinery behind them.

export const genericErrorText = 'تعذر إكمال العملية. حاول مرة أخرى.'
const session = 'انتهت الجلسة. سجّل الدخول مرة أخرى للمتابعة.'
const forbidden = 'ليس لديك صلاحية لتنفيذ هذه العملية.'
const checkInput = 'راجع البيانات المدخلة ثم حاول مرة أخرى.'

const wrapper = /ApiException\(statusCode:\s*[^,]+,\s*message:\s*/g
const networkKind = /connectiontimeout|connectionerror|receivetimeout|sendtimeout/

/** The failure of a call to the server, or of a rule that a repository checks in its place. */
export class ApiException extends Error {
  readonly statusCode?: number
  /** How the transport failed ("badResponse", "connectionError", …); never a code of the server's. */
  readonly errorCode?: string
  /** Set on a write that may have been carried out: a lost line, a time-out, a 5xx. `writeOrConfirm` finds out. */
  unknownOutcome?: true
  /** It refuses the repeat of a write whose first answer was lost, so it may be the echo of that one's success. */
  followsLoss?: boolean

  constructor(message: string, { statusCode, errorCode }: { statusCode?: number; errorCode?: string } = {}) {
    super(message)
    this.statusCode = statusCode
    this.errorCode = errorCode
  }

  /** A write that failed so may have reached the server: read its state again, never repeat the write. */
  get isTransientNetworkFailure() {
    return networkKind.test(this.errorCode?.toLowerCase() ?? '')
  }

  get userMessage() {
    return friendlyMessage(this)
  }

  override toString() {
    return this.userMessage
  }
}

function friendlyMessage({ message, statusCode: status, isTransientNetworkFailure }: ApiException) {
  if (!message.trim() || message.trim() === 'common.error.unexpected') return genericErrorText
  const text = unwrap(message)
    .replace(/Exception:\s*/g, '')
    .trim()
  const lower = text.toLowerCase()
  const says = (pattern: RegExp) => pattern.test(lower)
  const own = (generic: boolean, otherwise: string) => (isSafeBusinessMessage(text) && !generic ? text : otherwise)

  if (status === 401 || says(/token_expired|authentication token expired|unauthorized/)) return session
  if (status === 403 || says(/forbidden/)) return forbidden
  // What is gone does not come back: "try again later" would help nobody.
  if (status === 404) return own(false, 'المعلومة المطلوبة لم تعد موجودة. حدّث الصفحة.')
  if (says(/cannot get|cannot post|not found/)) {
    return 'المعلومة المطلوبة غير متاحة حاليًا. حاول مرة أخرى بعد قليل.'
  }
  if (status === 409) {
    return own(
      lower === 'conflict' || lower === 'data conflict',
      'تعذر تنفيذ العملية بسبب تعارض في البيانات الحالية. حدّث البيانات وحاول مرة أخرى.',
    )
  }
  if (status === 429) return 'تم تنفيذ محاولات كثيرة خلال وقت قصير. انتظر قليلًا ثم حاول مرة أخرى.'
  if (status === 500) return 'حدث خطأ في الخادم. حاول مرة أخرى بعد قليل.'
  if ([502, 503, 504].includes(status ?? 0) || says(/service_unavailable/)) {
    return 'الخدمة غير متاحة مؤقتًا. حاول مرة أخرى بعد قليل.'
  }
  if (isTransientNetworkFailure || says(/receive data|timeout|connection|socket|network is unreachable/)) {
    return 'تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى.'
  }
  if (status === 400 || status === 422 || says(/validation failed|bad request/)) {
    return own(isGenericValidationMessage(lower), checkInput)
  }
  return own(false, genericErrorText)
}

/** Takes off the wrapper that an exception's text puts around the message, closing parenthesis included. */
function unwrap(message: string) {
  const bare = message.replace(wrapper, '')
  return (bare === message ? message : bare.replace(/\)+$/, '')).trim()
}

/** Arabic, short, and free of anything that only a developer could read. */
function isReadable(text: string) {
  return /[\u0600-\u06FF]/.test(text) && text.length <= 180 && !/\/api\/|package:| at |[{}]/.test(text)
}

function isSafeBusinessMessage(text: string) {
  return (
    isReadable(text) && !/prisma|sql|queryraw|stack|exception|statuscode|internal server error/.test(text.toLowerCase())
  )
}

function isGenericValidationMessage(lower: string) {
  const plain = lower.replace(/[أإ]/g, 'ا').replace(/ة/g, 'ه')
  return /البيانات (المدخله )?غير صحيحه/.test(plain) || lower === 'validation failed' || lower === 'bad request'
}

/** For a deletion: what somebody else has deleted before is gone, as was wanted. */
export function passWhenGone(error: unknown) {
  if (!(error instanceof ApiException) || error.statusCode !== 404) throw error
}

/** Any error as one Arabic sentence. */
export const UserFacingError = {
  message(error: unknown, { fallback = genericErrorText }: { fallback?: string } = {}): string {
    if (error instanceof ApiException) return error.userMessage
    // The engine's own errors quote what they stumbled over, which may well be Arabic.
    if (error instanceof SyntaxError || error instanceof TypeError || error instanceof RangeError) return fallback
    const thrown = error instanceof Error ? error.message : typeof error === 'string' ? error : ''
    const text = unwrap(thrown.trim().replace(/^Exception:\s*/, ''))
    if (!text) return fallback
    const lower = text.toLowerCase()
    const says = (pattern: RegExp) => pattern.test(lower)

    if (says(/token_expired|authentication token expired|unauthorized|statuscode: 401|status=401/)) return session
    if (says(/forbidden|statuscode: 403|status=403/)) return forbidden
    if (says(/cannot (get|post|patch|delete)|statuscode: 404|status=404/)) {
      return 'المعلومة المطلوبة غير متاحة حاليًا. حدّث الصفحة وحاول مرة أخرى.'
    }
    if (says(/timeout|receive data|connection|socketexception|network is unreachable/)) {
      return 'تعذر الوصول إلى الخدمة مؤقتًا. حاول مرة أخرى؛ التطبيق سيحتفظ بآخر بيانات متاحة.'
    }
    if (says(/validation failed|bad request|statuscode: 400|status=400/)) return checkInput
    if (says(/(auth\.)?phone_already_registered|phone already registered/)) {
      return 'رقم الهاتف مستخدم بالفعل. سجّل الدخول أو استخدم رقمًا آخر.'
    }
    if (
      says(
        /statuscode: 500|status=500|internal server error|prisma|stack trace|null check operator|raw query failed|out of sort memory|mysql|sqlstate|queryraw/,
      )
    ) {
      return fallback
    }
    return isReadable(text) ? text : fallback
  },
}

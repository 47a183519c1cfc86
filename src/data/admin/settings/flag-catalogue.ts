import { type FeatureFlag, type Setting, settingBool } from './setting'

export interface ToggleSpec {
  key: string
  title: string
  subtitle: string
  /** Saved with the flag. */
  description: string
  /** The position while the server has no usable value. */
  fallback: (settings: readonly Setting[]) => boolean
  /** The position in which something stops for everybody: it is asked about first. */
  stopsWhen?: boolean
  /** Whom that hits, where the title does not tell. */
  loss?: string
}

const toggle = (key: string, title: string, subtitle: string, own: Partial<ToggleSpec> = {}): ToggleSpec => ({
  key,
  title,
  subtitle,
  description: subtitle,
  fallback: () => true,
  ...own,
})

const whenOff = (loss: string) => ({ stopsWhen: false, loss })

const openDoor = (spec: ToggleSpec) => ({ ...spec, description: spec.title, stopsWhen: false })

export const notificationFlags = [
  toggle(
    'notifications.push.enabled',
    'إشعارات الجهاز',
    'تنبيهات مباشرة على الجوال للطلبات والحالات المهمة.',
    whenOff('لا يصل المتاجر والورش والموصلين تنبيه بطلب جديد على أجهزتهم حتى تفعّلها من جديد.'),
  ),
  toggle('notifications.in_app.enabled', 'تنبيهات داخل التطبيق', 'عرض التنبيهات داخل لوحة الإدارة والتطبيق.'),
  toggle('notifications.email.enabled', 'إشعارات البريد الإلكتروني', 'إرسال الرسائل المهمة عبر البريد.'),
  toggle(
    'notifications.sms.enabled',
    'رسائل SMS',
    'تفعيل رسائل التحقق والتنبيهات الحساسة.',
    whenOff('من ينتظر رمز التحقق برسالة لا يصله، فلا يدخل حسابه حتى تفعّلها من جديد.'),
  ),
  toggle(
    'notifications.order_updates.enabled',
    'تحديثات الطلبات',
    'إشعار العملاء والتجار عند تغير حالة الطلب.',
    whenOff('لا يعلم العملاء والتجار بما يتغير في طلباتهم حتى تفعّلها من جديد.'),
  ),
  toggle(
    'notifications.payments.enabled',
    'المدفوعات والمركز المالي',
    'تنبيهات الدفع، الاسترداد، والتسويات.',
    whenOff('لا يعلم أحد بمبلغ دُفع له أو أُعيد إليه حتى تفعّلها من جديد.'),
  ),
  toggle('notifications.support.enabled', 'الدعم والشكاوى', 'تنبيهات التذاكر والشكاوى والتقييمات.'),
  toggle('notifications.marketing.enabled', 'الحملات والعروض', 'إرسال تنبيهات العروض والكوبونات.', {
    fallback: () => false,
  }),
]

export const securityFlags = [
  toggle('security.otp_login.enabled', 'رمز تحقق عند الدخول', 'تفعيل حماية إضافية عند تسجيل الدخول.'),
  toggle(
    'security.audit_logs.enabled',
    'سجلات التدقيق',
    'تسجيل عمليات الدخول، الطلبات، المدفوعات، وإدارة النظام.',
    whenOff('ما يحدث حتى تفعّلها من جديد لا يُسجل، ولن يعرف أحد من فعله.'),
  ),
  toggle(
    'security.risk_alerts.enabled',
    'تنبيهات العمليات الخطيرة',
    'تنبيه الإدارة عند العمليات الحساسة أو عالية الخطورة.',
  ),
  toggle('security.session_guard.enabled', 'حماية الجلسات', 'مراقبة الجلسات والأجهزة غير المعتادة.'),
  toggle(
    'finance.manual_review_required',
    'مراجعة المدفوعات يدوياً',
    'إلزام مراجعة إثباتات الدفع قبل الاعتماد.',
    whenOff('قد تسلّم المتاجر قطعًا لم يصل ثمنها.'),
  ),
  toggle(
    'admin.danger_actions.confirmation_required',
    'تأكيد العمليات الحساسة',
    'طلب تأكيد عند الحذف والتعطيل والتغييرات الحساسة.',
  ),
]

export const systemFlags = [
  toggle('app.maintenance_mode.enabled', 'وضع الصيانة', 'إيقاف بعض أجزاء التطبيق مؤقتاً أثناء الصيانة.', {
    description: 'وضع الصيانة العام للتطبيق',
    fallback: settings => settingBool(settings, 'app.maintenance_mode') ?? false,
    stopsWhen: true,
  }),
  ...[
    toggle('registration.customers.enabled', 'تسجيل العملاء', 'السماح للعملاء بإنشاء حسابات جديدة.'),
    toggle('registration.merchants.enabled', 'تسجيل التجار والورش', 'السماح بإنشاء طلبات متجر أو ورشة جديدة.'),
    toggle('guest_mode.enabled', 'وضع الزائر', 'السماح بالتصفح بدون تسجيل دخول مع منع العمليات المحمية.'),
  ].map(openDoor),
]

export interface Configuration {
  settings: readonly Setting[]
  flags: readonly FeatureFlag[]
}

export const isSwitchedOn = (spec: ToggleSpec, { flags, settings }: Configuration) =>
  flags.findLast(flag => flag.key === spec.key)?.enabled ?? spec.fallback(settings)

export const activeNotificationCount = (configuration: Configuration) =>
  notificationFlags.filter(spec => isSwitchedOn(spec, configuration)).length

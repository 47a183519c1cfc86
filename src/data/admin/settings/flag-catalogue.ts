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
}

const toggle = (key: string, title: string, subtitle: string, own: Partial<ToggleSpec> = {}): ToggleSpec => ({
  key,
  title,
  subtitle,
  description: subtitle,
  fallback: () => true,
  ...own,
})

const openDoor = (spec: ToggleSpec) => ({ ...spec, description: spec.title, stopsWhen: false })

export const notificationFlags = [
  toggle('notifications.push.enabled', 'إشعارات الجهاز', 'تنبيهات مباشرة على الجوال للطلبات والحالات المهمة.'),
  toggle('notifications.in_app.enabled', 'تنبيهات داخل التطبيق', 'عرض التنبيهات داخل لوحة الإدارة والتطبيق.'),
  toggle('notifications.email.enabled', 'إشعارات البريد الإلكتروني', 'إرسال الرسائل المهمة عبر البريد.'),
  toggle('notifications.sms.enabled', 'رسائل SMS', 'تفعيل رسائل التحقق والتنبيهات الحساسة.'),
  toggle('notifications.order_updates.enabled', 'تحديثات الطلبات', 'إشعار العملاء والتجار عند تغير حالة الطلب.'),
  toggle('notifications.payments.enabled', 'المدفوعات والمركز المالي', 'تنبيهات الدفع، الاسترداد، والتسويات.'),
  toggle('notifications.support.enabled', 'الدعم والشكاوى', 'تنبيهات التذاكر والشكاوى والتقييمات.'),
  toggle('notifications.marketing.enabled', 'الحملات والعروض', 'إرسال تنبيهات العروض والكوبونات.', {
    fallback: () => false,
  }),
]

export const securityFlags = [
  toggle('security.otp_login.enabled', 'رمز تحقق عند الدخول', 'تفعيل حماية إضافية عند تسجيل الدخول.'),
  toggle('security.audit_logs.enabled', 'سجلات التدقيق', 'تسجيل عمليات الدخول، الطلبات، المدفوعات، وإدارة النظام.'),
  toggle(
    'security.risk_alerts.enabled',
    'تنبيهات العمليات الخطيرة',
    'تنبيه الإدارة عند العمليات الحساسة أو عالية الخطورة.',
  ),
  toggle('security.session_guard.enabled', 'حماية الجلسات', 'مراقبة الجلسات والأجهزة غير المعتادة.'),
  toggle('finance.manual_review_required', 'مراجعة المدفوعات يدوياً', 'إلزام مراجعة إثباتات الدفع قبل الاعتماد.'),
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

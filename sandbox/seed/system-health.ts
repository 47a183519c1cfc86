export const findings = [
  [
    'CRITICAL',
    'الجلسات',
    'جلسات بلا انتهاء',
    'بعض جلسات الموظفين القديمة ليس لها تاريخ انتهاء.',
    'أنهِ الجلسات الأقدم من 30 يوماً.',
  ],
  [
    'HIGH',
    'النسخ الاحتياطي',
    'لم تُجرَّب استعادة النسخة الاحتياطية',
    'آخر تجربة استعادة كانت قبل ثلاثة أشهر.',
    'جرّب الاستعادة على بيئة الاختبار.',
  ],
  [
    'MEDIUM',
    'قاعدة البيانات',
    'فهرس ناقص في جدول الطلبات',
    'البحث برقم الجوال يقرأ الجدول كله.',
    'أضف فهرساً لرقم جوال العميل.',
  ],
  ['LOW', 'قاعدة البيانات', 'ملفات مرفوعة غير مستخدمة', 'توجد ملفات لا يشير إليها أي سجل.', ''],
  ['INFO', '', 'تتجدد شهادة الموقع تلقائياً', '', ''],
].map(([severity, category, title, description, suggestion]) => ({
  severity,
  category,
  title,
  description,
  suggestion,
}))

export const namingViolations = [
  { name: 'userProfile', reason: 'اسم الجدول لا يتبع snake_case' },
  { name: 'OrderItems', reason: 'اسم الجدول يبدأ بحرف كبير' },
]

export const systemModules = [
  ['orders', 'الطلبات', 'العمليات', 'manage_orders'],
  ['verifications', 'طلبات الاعتماد', 'العمليات', 'review_verifications'],
  ['payments', 'المدفوعات', 'المالية', 'manage_payments'],
  ['settings', 'الإعدادات', '', 'manage_settings'],
  ['campaigns', 'الحملات', 'التسويق', 'manage_campaigns'],
].map(([code, title, groupCode, permissionCode]) => ({
  code,
  title,
  groupCode,
  permissionCode,
  isEnabled: code !== 'campaigns',
}))

export const releaseChecklist = [
  ['checkout', 'إتمام الشراء والدفع', 'ORDERS', 'شراء كامل بكل طرق الدفع.', 'PASSED'],
  ['restore', 'استعادة النسخة الاحتياطية', 'DATABASE', 'استعادة نسخة الأمس على بيئة الاختبار.', 'FAILED'],
  ['english', 'مراجعة النصوص الإنجليزية', 'I18N', 'الإصدار الأول بالعربية فقط.', 'WAIVED'],
  ['load', 'اختبار الضغط', 'PLATFORM', 'ألف مستخدم في وقت واحد.', 'PENDING'],
].map(([itemKey, titleAr, moduleCode, description, status]) => ({ itemKey, titleAr, moduleCode, description, status }))

export const qualityRuns = [
  { runKey: 'qa-43', title: 'فحص ما قبل الإصدار', environment: 'staging', scope: 'كل الأدوار', status: 'RUNNING' },
  { runKey: 'qa-42', title: 'رحلة الشراء', environment: 'staging', scope: 'العميل والتاجر', status: 'PASSED' },
  { runKey: 'qa-41', title: 'التسويات المالية', environment: 'staging', scope: 'المالية', status: 'FAILED' },
]

export const deployments = [
  { deploymentKey: 'deploy-118', version: '1.4.0', environment: 'staging', status: 'SUCCEEDED' },
  { deploymentKey: 'deploy-117', version: '1.3.2', environment: 'production', status: 'SUCCEEDED' },
  { deploymentKey: 'deploy-116', version: '1.3.1', environment: 'production', status: 'ROLLED_BACK' },
]

export const signInTexts = {
  'auth.continueAsGuest': 'المتابعة كزائر',
  'auth.guestModeNotice': 'يمكنك تصفح السوق كزائر، لكن العمليات المحمية مثل السلة والدفع والطلبات تحتاج تسجيل الدخول.',
  'auth.otp': 'رمز التحقق',
  'auth.phone.carriers_yemen': 'الشركات المسموحة: سبأفون 71، يمن موبايل 77/78، يو 73، واي 70.',
  'auth.login.title': 'تسجيل الدخول الآمن',
  'auth.login.button': 'تسجيل الدخول',
  'auth.login.secure_subtitle':
    'أدخل رقم جوالك فقط. إذا كان جهازك موثوقًا سيتم الدخول مباشرة، وإذا كان جديدًا سنرسل رمز تحقق.',
  'auth.phone': 'رقم الجوال',
  'auth.phone_hint_yemen': 'مثال: 770123456 أو +967770123456',
  'auth.trusted_device_note':
    'لا تظهر نوع حسابك في شاشة الدخول. النظام يحدد لوحة التحكم والصلاحيات تلقائيًا بعد التحقق.',
  'auth.validation.phone_required': 'رقم الجوال مطلوب',
  'auth.validation.yemeni_phone_companies':
    'أدخل رقم جوال يمني صحيح تابع لإحدى الشركات: سبأفون 71، يمن موبايل 77 أو 78، يو 73، واي 70.',
  'auth.validation.otp_required': 'رمز التحقق مطلوب',
  'auth.validation.otp_invalid': 'رمز التحقق غير صالح',
  'auth.error.login_start_failed': 'تعذر بدء تسجيل الدخول',
  'auth.error.otp_verify_failed': 'تعذر التحقق من الرمز',
  'auth.otp_hint': 'أدخل رمز SMS',
  'auth.otp.sent_to': 'تم إرسال رمز SMS إلى {phone}. سيتم توثيق هذا الجهاز بعد التحقق بنجاح.',
  'auth.otp.provider_flow': 'بعد التحقق ستنتقل لإكمال بيانات المنشأة ورفع المستندات.',
  'auth.otp.customer_flow': 'بعد التحقق سيتم تفعيل حساب العميل مباشرة.',
  'auth.otp.login_flow': 'بعد التحقق سيتم توجيهك حسب صلاحيات حسابك.',
}

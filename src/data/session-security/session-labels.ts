import { lookUp } from '@/core/texts/labels'
import type { SecuritySessionModel } from './session-models'

const authMethods: Record<string, string> = {
  PASSWORD_2FA: 'كلمة مرور + تحقق ثنائي',
  PASSWORD: 'كلمة مرور',
  OTP: 'رمز تحقق',
}

const workspaces: Record<string, string> = {
  CUSTOMER: 'حساب العميل',
  ADMIN: 'الإدارة',
  ORGANIZATION: 'مؤسسة',
}

const revocationReasons: Record<string, string> = {
  USER_LOGOUT: 'تسجيل خروج من المستخدم',
  USER_REVOKED_SESSION: 'أنهى المستخدم الجلسة',
  USER_REVOKED_OTHER_SESSIONS: 'إنهاء الجلسات الأخرى',
  USER_REVOKED_ALL_SESSIONS: 'إنهاء جميع الجلسات',
  USER_REMOVED_DEVICE: 'إزالة الجهاز',
  PASSWORD_CHANGED: 'تغيير كلمة المرور',
  PASSWORD_RESET: 'استعادة كلمة المرور',
  IDENTITY_CHANGED: 'تغيير بيانات الهوية',
  SESSION_IDLE_TIMEOUT: 'انتهاء مهلة عدم النشاط',
  REFRESH_TOKEN_REUSE: 'حماية الحساب من دخول مشبوه',
  ACCOUNT_DELETION_REQUESTED: 'طلب حذف الحساب',
}

export const authMethodLabel = (method: string) => authMethods[method.toUpperCase()] ?? method
export const revocationReasonLabel = (code: string) => lookUp(revocationReasons, code) ?? code

export function workspaceLabel({ workspaceName, workspaceKind, workspaceClient }: SecuritySessionModel) {
  return workspaceName || lookUp(workspaces, workspaceKind) || workspaceClient || '-'
}

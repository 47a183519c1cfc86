import { useStore } from 'zustand'
import { watchPage } from '@/core/routes/watch-page'
import { authController } from '@/data/auth/auth-controller'
import { appNotificationDeviceManager, isGranted } from '@/data/notifications/push/device-manager'
import { afterWrite } from '@/data/query/query-client'
import { showSnack } from '@/ui/feedback/snack'

/** How push stands on this device. */
export const usePushDevice = () => useStore(appNotificationDeviceManager.store)

/** Asks for the permission, registers this device and says how that ended. True when push now reaches it. */
export async function enablePush({ refused = 'لم تُمنح الصلاحية. افتح إعدادات النظام لتفعيل الإشعارات.' } = {}) {
  const isHere = watchPage()
  const permission = await appNotificationDeviceManager.requestPermissionAndRegister(
    authController.state.user?.id ?? '',
  )
  const { registered, error } = appNotificationDeviceManager.state
  afterWrite([['push-devices']])
  if (!isHere()) return false
  if (registered) showSnack('تم تفعيل إشعارات هذا الجهاز.', { tone: 'success' })
  else if (!isGranted(permission)) showSnack(refused)
  else if (error) showSnack(error, { tone: 'danger' })
  return registered
}

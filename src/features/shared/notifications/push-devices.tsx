import { useAuth } from '@/data/auth/auth-controller'
import type { AppNotificationDevice } from '@/data/notifications/notification-models'
import { appNotificationRepository } from '@/data/notifications/notification-repository'
import { appNotificationDeviceManager } from '@/data/notifications/push/device-manager'
import { useFrameBadges } from '@/shell/frame/frame-badges'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { confirm } from '@/ui/dialogs/confirm'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import type { Icon } from '@/ui/icon'
import { Joined } from '@/ui/text/joined'
import AndroidIcon from '~icons/material-symbols/android'
import DesktopIcon from '~icons/material-symbols/desktop-windows-outline-rounded'
import DevicesIcon from '~icons/material-symbols/devices-other-rounded'
import WebIcon from '~icons/material-symbols/language'
import RingingIcon from '~icons/material-symbols/notifications-active-rounded'
import StopIcon from '~icons/material-symbols/notifications-off-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import IphoneIcon from '~icons/material-symbols/phone-iphone-outline'
import { usePushDevice } from './use-push-device'

/** Whether push reaches this device, and the way to turn it on. */
export function ThisDevice({ onEnable }: { onEnable: () => void }) {
  const { supported, registered, syncing, deviceName } = usePushDevice()
  const unread = useFrameBadges(alerts => alerts.notificationCount)
  const Bell = registered ? RingingIcon : BellIcon
  const inactive = supported
    ? 'فعّل الجهاز لاستلام الطلبات والرسائل والتحديثات عند إغلاق التطبيق.'
    : 'تصلك الإشعارات داخل التطبيق فقط، فهذا الجهاز لا يستقبلها والتطبيق مغلق.'
  return (
    <AppCommerceHero
      title={registered ? 'التنبيهات الفورية تعمل' : 'مركز إشعارات برنتوفا'}
      subtitle={registered ? `${deviceName ?? 'الجهاز الحالي'} يستقبل الإشعارات.` : inactive}
      trailing={
        <AppCountBadge count={unread}>
          <Bell aria-hidden className="m-3 size-6" />
        </AppCountBadge>
      }
      actions={supported && !registered && <AppButton small label="تفعيل الجهاز" busy={syncing} onPress={onEnable} />}
    />
  )
}

const stopping = {
  title: 'إيقاف جميع الأجهزة',
  message: 'لن يصلك تنبيه بالطلبات والرسائل والتطبيق مغلق، على أي جهاز، حتى تفعّله من جديد.',
  confirmLabel: 'إيقاف الكل',
  danger: true,
}

const platformIcons = new Map<string, Icon>(
  Object.entries({ ANDROID: AndroidIcon, IOS: IphoneIcon, MACOS: DesktopIcon, WEB: WebIcon, WINDOWS: DesktopIcon }),
)

export function DevicesSection({ devices }: { devices: PageData<AppNotificationDevice[]> }) {
  const userId = useAuth(auth => auth.user?.id ?? '')
  const active = devices.data?.filter(device => device.isActive)
  // The list holds no tokens, so this device is known only by a name that no other has.
  const here = usePushDevice()
  const namesakes = active?.filter(device => here.registered && device.deviceName === here.deviceName)
  const ownId = namesakes?.length === 1 && namesakes[0]?.id

  const stale = [['push-devices']]
  const stop = useAction(
    async (id: string) => {
      await appNotificationRepository.deactivateDevice(id)
      if (id === ownId) await appNotificationDeviceManager.stopFor(userId)
    },
    { done: 'تم إيقاف الجهاز المحدد.', stale },
  )
  const stopAll = useAction(
    async () => {
      await appNotificationRepository.deactivateAllDevices()
      await appNotificationDeviceManager.stopFor(userId)
    },
    { done: 'تم إيقاف الإشعارات على جميع الأجهزة.', stale },
  )

  return (
    <AppPanel title="الأجهزة المرتبطة" subtitle="أوقف أي جهاز قديم أو غير معروف فورًا." icon={DevicesIcon}>
      <PageState
        of={{ ...devices, data: active }}
        loading={<AppCardSkeletonList count={1} />}
        empty={<p className="py-3 text-muted">لا يوجد جهاز يستقبل إشعارات هذا الحساب.</p>}
      >
        {listed => (
          <>
            <div className="divide-y divide-line">
              {listed.map(({ id, deviceName, platform, appVersion }) => (
                <AppTile
                  key={id}
                  icon={platformIcons.get(platform.toUpperCase()) ?? DevicesIcon}
                  title={deviceName}
                  text={<Joined parts={[platform, appVersion || 'إصدار غير محدد']} />}
                  trailing={
                    <AppIconButton
                      icon={StopIcon}
                      label="إيقاف الجهاز"
                      busy={stop.busyWith(id)}
                      onPress={() => stop.run(id)}
                      className="text-danger"
                    />
                  }
                />
              ))}
            </div>
            <div className="flex justify-end">
              <AppButton
                small
                outlined
                tone="danger"
                label="إيقاف جميع الأجهزة"
                busy={stopAll.busy}
                onPress={async () => (await confirm(stopping)) && stopAll.run()}
              />
            </div>
          </>
        )}
      </PageState>
    </AppPanel>
  )
}

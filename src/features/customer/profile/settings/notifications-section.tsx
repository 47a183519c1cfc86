import { clockTime } from '@/core/time/week-hours'
import { isGranted } from '@/data/notifications/push/device-manager'
import { enablePush, usePushDevice } from '@/features/shared/notifications/use-push-device'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppTimeField } from '@/ui/field-groups/week-hours-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import QuietIcon from '~icons/material-symbols/bedtime-outline-rounded'
import RingingIcon from '~icons/material-symbols/notifications-active-rounded'
import SilentIcon from '~icons/material-symbols/notifications-off-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import { SettingSwitch, type SettingsEditor } from './setting-switch'

const kinds = [
  ['orderUpdates', 'تحديثات الطلبات'],
  ['chatMessages', 'رسائل المحادثات'],
  ['promotions', 'العروض والخصومات'],
  ['walletUpdates', 'المحفظة والمدفوعات'],
  ['returnsDisputes', 'المرتجعات والنزاعات'],
  ['workshopUpdates', 'حجوزات وصيانة الورش'],
  ['deliveryUpdates', 'الشحن والتوصيل'],
  ['approvalUpdates', 'الاعتمادات والاشتراكات'],
  ['securityAlerts', 'تنبيهات الأمان والأجهزة'],
] as const

const refused = 'لم تُمنح صلاحية الإشعارات. يمكنك تفعيلها من إعدادات النظام.'

export function Notifications(editor: SettingsEditor) {
  const setPush = async (on: boolean) => editor.change({ pushEnabled: on && (await enablePush({ refused })) })
  return (
    <AppPanel title="الإشعارات" icon={BellIcon} className="@3xl:col-start-2 @3xl:row-span-5 @3xl:row-start-1">
      <NotificationDeviceCard onEnable={() => setPush(true)} />
      <SettingSwitch of={editor} name="inAppEnabled" label="مركز الإشعارات داخل التطبيق" />
      <AppSwitchRow label="إشعارات الجهاز" checked={editor.settings.pushEnabled} onChange={setPush} />
      <SettingSwitch of={editor} name="emailEnabled" label="البريد الإلكتروني" />
      <SettingSwitch of={editor} name="smsEnabled" label="الرسائل النصية SMS" />
      <SettingSwitch of={editor} name="whatsappEnabled" label="واتساب" />
      <div className="border-y border-line">
        {kinds.map(([name, label]) => (
          <SettingSwitch key={name} of={editor} name={name} label={label} />
        ))}
      </div>
      <QuietHours {...editor} />
    </AppPanel>
  )
}

function NotificationDeviceCard({ onEnable }: { onEnable: () => void }) {
  const { supported, registered, permission, syncing, deviceName, error } = usePushDevice()
  const connected = registered && isGranted(permission)
  function tile() {
    if (!supported)
      return {
        title: 'لا تصل الإشعارات إلى هذا الجهاز والتطبيق مغلق',
        text: 'ستراها داخل التطبيق عندما تفتحه.',
      }
    if (connected) return { title: 'هذا الجهاز مرتبط بالإشعارات', text: deviceName ?? 'الجهاز الحالي' }
    return {
      title: permission === 'denied' ? 'صلاحية الإشعارات مرفوضة' : 'فعّل إشعارات هذا الجهاز',
      text: error ?? 'ستصلك الطلبات والرسائل والتحديثات حتى عند إغلاق التطبيق.',
      trailing: <AppButton small tone="soft" label="تفعيل" busy={syncing} onPress={onEnable} />,
    }
  }
  return (
    <AppCard tone={connected ? 'success' : 'standard'} padding="px-3">
      <AppTile icon={connected ? RingingIcon : SilentIcon} {...tile()} />
    </AppCard>
  )
}

function QuietHours({ settings: { quietHoursStart: start, quietHoursEnd: end }, change }: SettingsEditor) {
  return (
    <>
      <AppTile icon={QuietIcon} title="ساعات الهدوء" text="تؤجل الرسائل غير الأمنية إلى نهاية الفترة المحددة." />
      <div className="grid grid-cols-2 gap-3">
        <AppTimeField
          label="من"
          value={clockTime(start) ?? ''}
          onChange={time => change({ quietHoursStart: time || null })}
        />
        <AppTimeField
          label="إلى"
          value={clockTime(end) ?? ''}
          onChange={time => change({ quietHoursEnd: time || null })}
        />
      </div>
      <div className="mt-2 flex flex-wrap items-center justify-between gap-2">
        <p className="text-sm text-muted">بتوقيت اليمن</p>
        {(start || end) && (
          <AppButton
            small
            tone="ghost"
            label="إلغاء ساعات الهدوء"
            onPress={() => change({ quietHoursStart: null, quietHoursEnd: null })}
          />
        )}
      </div>
    </>
  )
}

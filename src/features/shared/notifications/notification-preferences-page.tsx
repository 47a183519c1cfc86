import { useState } from 'react'
import { appNotificationDevicesQuery } from '@/data/notifications/notification-queries'
import { appNotificationRepository } from '@/data/notifications/notification-repository'
import type { CustomerSettingsModel, SettingsSwitch } from '@/data/profile/customer-settings'
import { profileRepository } from '@/data/profile/profile-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { SaveForm } from '@/shell/saving/use-save'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppTimeField } from '@/ui/field-groups/week-hours-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { isolate } from '@/ui/text/isolate'
import QuietIcon from '~icons/material-symbols/bedtime-outline-rounded'
import ChannelsIcon from '~icons/material-symbols/cell-tower-rounded'
import ClearIcon from '~icons/material-symbols/close-rounded'
import KindsIcon from '~icons/material-symbols/tune-rounded'
import { DevicesSection, ThisDevice } from './push-devices'
import { enablePush, usePushDevice } from './use-push-device'
import { useSettingsForm } from './use-settings-form'

type SwitchText = [name: SettingsSwitch, label: string, help: string]

const channels: SwitchText[] = [
  ['inAppEnabled', 'داخل التطبيق', 'العدادات ومركز الإشعارات وسجل التنبيهات.'],
  ['pushEnabled', 'إشعارات الجهاز', 'تنبيهات فورية حتى عندما يكون التطبيق مغلقًا.'],
  ['emailEnabled', 'البريد الإلكتروني', 'الاعتمادات والفواتير والدفع والأمان.'],
  ['smsEnabled', 'SMS', 'لرموز التحقق والتنبيهات الحساسة فقط.'],
]

const kinds: SwitchText[] = [
  ['orderUpdates', 'الطلبات', 'طلب جديد، قبول، تجهيز، إلغاء وتسليم.'],
  ['chatMessages', 'المحادثات', 'رسائل العملاء والتجار والورش والموصلين.'],
  ['deliveryUpdates', 'الشحن والتوصيل', 'الإسناد، الانطلاق، الوصول والتسليم.'],
  ['workshopUpdates', 'الورش والصيانة', 'الحجوزات والتشخيص وحالة أمر الصيانة.'],
  ['approvalUpdates', 'الاعتمادات والاشتراكات', 'طلب اعتماد جديد والقبول والرفض والتجديد.'],
  ['walletUpdates', 'الدفع والمحفظة', 'الإيصالات والرفض والاسترداد والتسويات.'],
  ['returnsDisputes', 'المرتجعات والنزاعات', 'أي حالة تحتاج قرارًا أو متابعة عاجلة.'],
  ['securityAlerts', 'الأمان والأجهزة', 'تسجيل دخول جديد وتغيير إعدادات حساسة.'],
  ['promotions', 'العروض والكوبونات', 'اختياري ويمكن إيقافه دون التأثير على الطلبات.'],
]

export function AppNotificationPreferencesPage({ title, area }: { title: string; area?: AppNavigationArea }) {
  const { stored, form, save } = useSettingsForm(
    'brintova.notification-settings',
    changes => profileRepository.changeCustomerSettings(changes),
    'تم حفظ إعدادات الإشعارات.',
  )
  const { changes, set: change } = form
  const devices = usePageData(appNotificationDevicesQuery())
  const { supported } = usePushDevice()
  const reload = () => Promise.all([stored.reload(), devices.reload()])

  const sendTest = useAction(
    () => appNotificationRepository.sendTest(changes.pushEnabled ?? stored.data?.pushEnabled ?? true),
    { done: 'تم إنشاء الإشعار التجريبي.', stale: [['notifications']] },
  )
  const turnPushOn = async () => (await enablePush()) && change({ pushEnabled: true })

  function switchRow(settings: CustomerSettingsModel, [name, label, help]: SwitchText) {
    const isPush = name === 'pushEnabled'
    const isUsable = supported || !isPush
    const flip = (on: boolean) => (isPush && on ? turnPushOn() : change({ [name]: on }))
    return (
      <AppSwitchRow
        key={name}
        label={label}
        help={help}
        checked={isUsable && settings[name]}
        onChange={isUsable ? flip : undefined}
      />
    )
  }

  return (
    <AppScaffold
      title={title}
      area={area}
      onRefresh={reload}
      refreshLabel="تحديث"
      footer={
        stored.data && (
          <div className="flex flex-wrap gap-2 max-sm:*:grow">
            <AppButton label={save.busy ? 'جاري الحفظ...' : 'حفظ الإعدادات'} busy={save.busy} onPress={save.submit} />
            <AppButton outlined label="إرسال إشعار تجريبي" busy={sendTest.busy} onPress={() => sendTest.run()} />
          </div>
        )
      }
    >
      <PageState of={stored} loading={<AppCardSkeletonList count={4} />}>
        {loaded => {
          const settings = { ...loaded, ...changes }
          return (
            <div className="@container grid grid-cols-1 gap-3">
              <ThisDevice onEnable={turnPushOn} />
              <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
                <SaveForm of={save}>
                  <AppPanel title="قنوات الوصول" subtitle="اختر أين تريد استلام التنبيهات المهمة." icon={ChannelsIcon}>
                    {channels.map(text => switchRow(settings, text))}
                  </AppPanel>
                  <AppPanel
                    title="أنواع التنبيهات"
                    subtitle="يمكن إيقاف التسويق مع إبقاء العمليات المهمة."
                    icon={KindsIcon}
                    className="@3xl:row-span-3"
                  >
                    {kinds.map(text => switchRow(settings, text))}
                  </AppPanel>
                  <AppPanel
                    stack
                    title="ساعات عدم الإزعاج"
                    subtitle="التنبيهات الحرجة والأمان قد تتجاوز هذه الفترة."
                    icon={QuietIcon}
                  >
                    <QuietTime
                      label="البداية"
                      value={settings.quietHoursStart}
                      onChange={quietHoursStart => change({ quietHoursStart })}
                    />
                    <QuietTime
                      label="النهاية"
                      value={settings.quietHoursEnd}
                      onChange={quietHoursEnd => change({ quietHoursEnd })}
                    />
                  </AppPanel>
                </SaveForm>
                <DevicesSection devices={devices} />
              </div>
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

/** A stored "7:5" or "25:70" as a time field can show it; what is no time begins at 22:00. */
function clockTime(stored: string) {
  const [, hour = '22', minute = '0'] = /^\s*(\d+):(\d+)/.exec(stored) ?? []
  const part = (text: string, most: number) => String(Math.min(Number(text), most)).padStart(2, '0')
  return `${part(hour, 23)}:${part(minute, 59)}`
}

interface QuietTimeProps {
  label: string
  value: string | null
  onChange: (value: string | null) => void
}

function QuietTime({ label, value, onChange }: QuietTimeProps) {
  async function choose() {
    const time = await ask(TimeDialog, { label, first: clockTime(value ?? '') })
    if (time) onChange(time)
  }
  return (
    <div role="group" aria-label={label} className="flex items-center gap-2">
      <div className="min-w-0 flex-1">
        <div className="font-medium">{label}</div>
        <div className="text-sm text-muted">{value ? isolate(value) : 'غير محدد'}</div>
      </div>
      {value !== null && <AppIconButton icon={ClearIcon} label="مسح" onPress={() => onChange(null)} />}
      <AppButton small outlined label="اختيار الوقت" onPress={choose} />
    </div>
  )
}

/** A time counts only once it is confirmed: whoever just looks has chosen nothing. */
function TimeDialog({ label, first, answer }: { label: string; first: string } & Asked<string>) {
  const [time, setTime] = useState(first)
  return (
    <AppDialog
      title="اختيار الوقت"
      onDismiss={() => answer()}
      onSubmit={() => answer(time)}
      actions={<AppButton type="submit" label="اختيار" disabled={!time} />}
    >
      <AppTimeField label={label} value={time} onChange={setTime} />
    </AppDialog>
  )
}

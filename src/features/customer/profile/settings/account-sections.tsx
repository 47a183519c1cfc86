import { appThemeMode } from '@/core/theme/theme-mode'
import { formatDate } from '@/core/time/time'
import type { CustomerSessionModel } from '@/data/profile/customer-settings'
import { profileRepository } from '@/data/profile/profile-repository'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { confirm } from '@/ui/dialogs/confirm'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { Joined } from '@/ui/text/joined'
import AccountIcon from '~icons/material-symbols/account-circle-outline'
import EndedIcon from '~icons/material-symbols/block'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import DevicesIcon from '~icons/material-symbols/devices-outline-rounded'
import PaletteIcon from '~icons/material-symbols/palette-outline'
import PrivacyIcon from '~icons/material-symbols/privacy-tip-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import { SettingSwitch, type SettingsEditor } from './setting-switch'

const links = [
  [SecurityIcon, 'الهوية وأمان الحساب', 'توثيق الهوية وحماية الوصول إلى الحساب', '/customer/identity-security'],
  [DevicesIcon, 'الأجهزة والجلسات', 'راجع الأجهزة النشطة وأنهِ أي جلسة غير معروفة', '/security/sessions'],
  [PrivacyIcon, 'سياسة الخصوصية', 'اعرف كيف تستخدم برنتوفا بياناتك وتحميها', '/customer/privacy-policy'],
  [DeleteIcon, 'إدارة حذف الحساب', 'طلب حذف الحساب والاطلاع على أثر العملية', '/customer/account-deletion'],
] as const

export function AccountLinks() {
  return (
    <AppPanel title="الحساب والخصوصية" icon={AccountIcon}>
      <div className="divide-y divide-line">
        {links.map(([icon, title, text, href]) => (
          <AppTile key={href} icon={icon} title={title} text={text} href={href} danger={icon === DeleteIcon} />
        ))}
      </div>
    </AppPanel>
  )
}

const themes = [
  { value: 'system', label: 'حسب النظام' },
  { value: 'light', label: 'فاتح' },
  { value: 'dark', label: 'داكن' },
]

export function Appearance({ settings, change }: SettingsEditor) {
  function pick(themeMode: string | null) {
    if (!themeMode) return
    change({ themeMode })
    void appThemeMode.setMode(themeMode)
  }
  return (
    <AppPanel title="المظهر" icon={PaletteIcon} className="@3xl:col-start-1">
      <AppDropdown aria-label="المظهر" choices={themes} value={settings.themeMode} onChange={pick} />
    </AppPanel>
  )
}

const privacyLevels = [
  { value: 'strict', label: 'عالي' },
  { value: 'balanced', label: 'متوازن' },
  { value: 'open', label: 'مرن' },
]

export function Privacy(editor: SettingsEditor) {
  return (
    <AppPanel title="الخصوصية" icon={PrivacyIcon}>
      <AppDropdown
        label="مستوى الخصوصية"
        choices={privacyLevels}
        value={editor.settings.privacyLevel}
        onChange={privacyLevel => privacyLevel && editor.change({ privacyLevel })}
      />
      <SettingSwitch of={editor} name="showPhoneToMerchants" label="إظهار رقمي للتاجر بعد الطلب" />
      <SettingSwitch of={editor} name="allowPersonalizedOffers" label="السماح بعروض مخصصة حسب نشاطي" />
      <div className="border-t border-line">
        <AppTile title="سياسة الخصوصية" text="عرض النسخة الحالية وتسجيل القبول" href="/customer/privacy-policy" />
      </div>
    </AppPanel>
  )
}

export function Security(editor: SettingsEditor) {
  const { sessions } = editor.settings
  const revoke = useAction((id: string) => profileRepository.revokeCustomerSession(id), { done: 'تم إنهاء الجلسة' })
  // The list does not tell which of them is this device.
  const askAndRevoke = async ({ id, deviceName }: CustomerSessionModel) => {
    const message = `سيخرج «${deviceName}» من حسابك، ولو كان الذي بيدك. إن فقدته فأزِله أيضًا من «إدارة جميع الأجهزة والجلسات»، وإلا عاد برقمك دون رمز.`
    if (await confirm({ title: 'إنهاء الجلسة؟', message, confirmLabel: 'إنهاء', danger: true })) revoke.run(id)
  }
  return (
    <AppPanel title="الأمان والجلسات" icon={SecurityIcon}>
      <div className="divide-y divide-line">
        <SettingSwitch of={editor} name="requireLoginConfirmation" label="طلب تأكيد إضافي عند تسجيل الدخول" />
        <AppTile
          title="إدارة جميع الأجهزة والجلسات"
          text="عرض الموقع التقريبي وإنهاء جلسة أو إزالة جهاز"
          href="/security/sessions"
        />
        {sessions.map(session => {
          const { id, deviceName, platform, ipAddress, createdAt, isActive } = session
          return (
            <AppTile
              key={id}
              icon={isActive ? DevicesIcon : EndedIcon}
              title={deviceName}
              text={
                <>
                  <Joined parts={[platformLabel(platform), ipAddress]} />
                  {createdAt && (
                    <div>
                      <bdi>{formatDate(createdAt, 'yyyy-MM-dd')}</bdi>
                    </div>
                  )}
                </>
              }
              trailing={
                isActive ? (
                  <AppButton
                    small
                    outlined
                    tone="danger"
                    label="إنهاء"
                    busy={revoke.busyWith(id)}
                    onPress={() => askAndRevoke(session)}
                  />
                ) : (
                  <AppCardStatus label="منتهية" />
                )
              }
            />
          )
        })}
        {!sessions.length && <p className="py-3 text-muted">لا توجد جلسات مسجلة حاليًا.</p>}
      </div>
    </AppPanel>
  )
}

const platforms = new Map([
  ['ANDROID', 'أندرويد'],
  ['IOS', 'iOS'],
  ['WEB', 'متصفح'],
  ['UNKNOWN', 'غير معروف'],
])
const platformLabel = (code: string) => platforms.get(code.toUpperCase()) ?? code

import { useState } from 'react'
import { tr } from '@/core/texts/texts'
import {
  adminSettingsQuery,
  featureFlagsQuery,
  localizationQuery,
  showFlag,
} from '@/data/admin/settings/admin-settings-queries'
import { adminSettingsRepository } from '@/data/admin/settings/admin-settings-repository'
import {
  activeNotificationCount,
  type Configuration,
  isSwitchedOn,
  notificationFlags,
  securityFlags,
  systemFlags,
  type ToggleSpec,
} from '@/data/admin/settings/flag-catalogue'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { confirm } from '@/ui/dialogs/confirm'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type AppTab, AppTabs } from '@/ui/layout/app-tabs'
import DevicesIcon from '~icons/material-symbols/devices-outline-rounded'
import HardeningIcon from '~icons/material-symbols/health-and-safety-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import TranslateIcon from '~icons/material-symbols/translate-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { StoredSettings } from './stored-settings'

type SettingsSection = 'overview' | 'notifications' | 'security' | 'system'

const tabs: AppTab<SettingsSection>[] = [
  { value: 'overview', label: 'نظرة عامة' },
  { value: 'notifications', label: 'الإشعارات' },
  { value: 'security', label: 'الأمان' },
  { value: 'system', label: 'النظام' },
]

export function AdminSettingsPage() {
  const page = useSources(
    { settings: adminSettingsQuery(), flags: featureFlagsQuery(), localization: localizationQuery() },
    { needs: ['settings', 'flags', 'localization'] },
  )
  const [section, setSection] = useState<SettingsSection>('overview')
  const toggleFlag = useAction(
    (key: string, enabled: boolean, description: string) =>
      adminSettingsRepository.upsertFeatureFlag(key, { enabled, description }),
    { done: tr('common.success'), onDone: (_result, key, enabled) => showFlag(key, enabled) },
  )
  async function flip({ key, title, subtitle, description, stopsWhen, loss }: ToggleSpec, enabled: boolean) {
    const confirmLabel = enabled ? 'تفعيل' : 'إيقاف'
    const message = loss ?? (enabled ? subtitle : 'لن يكون متاحًا لأحد حتى تفعّله من جديد.')
    const question = { title: `${confirmLabel} ${title}`, message, confirmLabel, danger: true }
    if (enabled !== stopsWhen || (await confirm(question))) await toggleFlag.run(key, enabled, description)
  }

  const switches = (specs: ToggleSpec[], configuration: Configuration) => (
    <div className="grid grid-cols-1 gap-x-10 @3xl:grid-cols-2">
      {specs.map(spec => (
        <AppSwitchRow
          key={spec.key}
          label={spec.title}
          help={spec.subtitle}
          // Until the answer is there it stands where it was put.
          checked={isSwitchedOn(spec, configuration) !== toggleFlag.busyWith(spec.key)}
          onChange={enabled => toggleFlag.busyWith(spec.key) || flip(spec, enabled)}
        />
      ))}
    </div>
  )

  return (
    <AppScaffold title="إعدادات التطبيق" onRefresh={page.reload}>
      <PageState of={page} loading={<AppCardSkeletonList count={5} />}>
        {configuration => (
          <div className="@container grid grid-cols-1 gap-3">
            <SettingsHero configuration={configuration} saving={toggleFlag.busy} />
            <AppTabs label="أقسام الإعدادات" tabs={tabs} value={section} onChange={setSection} />
            {section === 'overview' && <OverviewSection open={setSection} />}
            {section === 'notifications' && (
              <AppPanel
                title="إعدادات الإشعارات والتنبيهات"
                subtitle="تحكم بالقنوات ونوع الأحداث التي ترسل تنبيهات للمستخدمين والإدارة."
              >
                <div className="divide-y divide-line">
                  <AppTile
                    icon={DevicesIcon}
                    title="إشعارات حساب الإدارة وأجهزتي"
                    text="إشعارات الجهاز والبريد والأجهزة المرتبطة بهذا الحساب."
                    href="/settings/notifications"
                  />
                  {switches(notificationFlags, configuration)}
                </div>
              </AppPanel>
            )}
            {section === 'security' && (
              <AppPanel
                title="الأمان والتنبيهات الحساسة"
                subtitle="إعدادات تحمي النظام وتساعد الإدارة على مراقبة الأحداث الحرجة."
              >
                {switches(securityFlags, configuration)}
              </AppPanel>
            )}
            {section === 'system' && (
              <>
                <AppPanel title="إعدادات التشغيل العامة" subtitle="تفعيل خصائص التطبيق الرئيسية أو تعطيلها.">
                  {switches(systemFlags, configuration)}
                </AppPanel>
                <StoredSettings settings={configuration.settings} />
              </>
            )}
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function SettingsHero({ configuration, saving }: { configuration: Configuration; saving: boolean }) {
  return (
    <AppCommerceHero
      title="مركز إعدادات برنتوفا"
      eyebrow="العربية"
      subtitle="تحكم من هنا باللغة، الإشعارات، التنبيهات، الأمان، إعدادات التسجيل، والصلاحيات التشغيلية للتطبيق."
      trailing={
        saving ? <AppCardStatus label="Saving" tone="warning" /> : <AppCardStatus label="Live" tone="success" />
      }
    >
      <AppHeroFigures
        figures={[
          [activeNotificationCount(configuration), 'الإشعارات'],
          [configuration.flags.length, 'الميزات'],
          [configuration.settings.length, 'الإعدادات'],
          ['AR', 'اللغة'],
        ]}
      />
    </AppCommerceHero>
  )
}

function OverviewSection({ open }: { open: (section: SettingsSection) => void }) {
  return (
    <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-[2fr_1fr]">
      <AppCard padding="px-4" className="divide-y divide-line">
        <AppTile
          icon={BellIcon}
          title="الإشعارات والتنبيهات"
          text="تفعيل إشعارات التطبيق، البريد، SMS، الطلبات، المدفوعات، والدعم."
          onPress={() => open('notifications')}
        />
        <AppTile
          icon={SecurityIcon}
          title="الأمان والتنبيهات الحساسة"
          text="تسجيل التدقيق، تنبيهات المخاطر، مراجعة المدفوعات، وحماية الجلسات."
          onPress={() => open('security')}
        />
        <AppTile
          icon={TuneIcon}
          title="إعدادات النظام العامة"
          text="وضع الصيانة، التسجيل، وضع الزائر، والإعدادات القابلة للتعديل."
          onPress={() => open('system')}
        />
      </AppCard>
      <AppCard padding="px-4" className="divide-y divide-line">
        <AppTile icon={TranslateIcon} title="كتالوج الترجمة" href="/admin/translations" />
        <AppTile icon={HardeningIcon} title="سلامة النظام" href="/admin/system-hardening" />
      </AppCard>
    </div>
  )
}

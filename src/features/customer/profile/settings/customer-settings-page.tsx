import { formatDate } from '@/core/time/time'
import { profileRepository } from '@/data/profile/profile-repository'
import { appLocaleController } from '@/data/translations/locale-controller'
import { type SettingsChanges, useSettingsForm } from '@/features/shared/notifications/use-settings-form'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { SaveForm } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { AccountLinks, Appearance, Privacy, Security } from './account-sections'
import { Notifications } from './notifications-section'

export function CustomerSettingsPage() {
  const { stored, form, save } = useSettingsForm('brintova.settings', saveSettings, 'تم حفظ الإعدادات بنجاح')

  function refresh() {
    form.reset()
    return stored.reload()
  }

  return (
    <AppScaffold
      title="الإعدادات"
      onRefresh={refresh}
      footer={
        stored.data && (
          <div className="flex max-sm:*:grow">
            <AppButton label={save.busy ? 'جاري الحفظ...' : 'حفظ الإعدادات'} busy={save.busy} onPress={save.submit} />
          </div>
        )
      }
    >
      <PageState of={stored} errorTitle="تعذر تحميل الإعدادات">
        {loaded => {
          const editor = { settings: { ...loaded, ...form.changes }, change: form.set }
          const updated = loaded.updatedAt ? formatDate(loaded.updatedAt, 'yyyy-MM-dd') : 'غير محدد'
          return (
            <div className="@container grid grid-cols-1 gap-3">
              <AppCommerceHero icon={TuneIcon} title="تحكم كامل بتجربتك" subtitle={`آخر تحديث: ${updated}`} />
              <div className="grid min-w-0 grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
                <SaveForm of={save}>
                  <AccountLinks />
                  <Appearance {...editor} />
                  <Notifications {...editor} />
                  <Privacy {...editor} />
                  <Security {...editor} />
                </SaveForm>
              </div>
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

async function saveSettings(changes: SettingsChanges) {
  const saved = await profileRepository.changeCustomerSettings(changes)
  await appLocaleController.setLocale()
  return saved
}

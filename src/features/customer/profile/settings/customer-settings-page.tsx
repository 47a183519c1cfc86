import { useEffect } from 'react'
import { formatDate } from '@/core/time/time'
import { authController } from '@/data/auth/auth-controller'
import { visitDraft } from '@/data/auth/personal-draft'
import { appNotificationDeviceManager } from '@/data/notifications/push/device-manager'
import { customerSettingsQuery } from '@/data/profile/profile-queries'
import { profileRepository } from '@/data/profile/profile-repository'
import { queryClient } from '@/data/query/query-client'
import { appLocaleController } from '@/data/translations/locale-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { useFields } from '@/ui/fields/use-fields'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { AccountLinks, Appearance, Privacy, Security } from './account-sections'
import { Notifications } from './notifications-section'
import type { SettingsChanges } from './setting-switch'

const draft = visitDraft<SettingsChanges>('brintova.settings')

export function CustomerSettingsPage() {
  const stored = usePageData(customerSettingsQuery())
  // Only what was touched is held and saved: the notification settings page edits the same record.
  const form = useFields<SettingsChanges>({}, {}, { draft })
  const { changes } = form
  // biome-ignore lint/correctness/useExhaustiveDependencies: only news from the server refills the form
  useEffect(() => form.refill(stored.data ?? {}), [stored.data])

  const save = useSave(form, (_, changed) => saveSettings(changed), {
    done: 'تم حفظ الإعدادات بنجاح',
    lookIn: 'إعداداتك',
    onDone(saved) {
      queryClient.setQueryData(customerSettingsQuery().queryKey, saved)
      if (!saved.pushEnabled) return
      const userId = authController.state.user?.id ?? ''
      void appNotificationDeviceManager.syncForAuthenticatedUser(userId, { requestPermissionIfNeeded: false })
    },
  })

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
          const editor = { settings: { ...loaded, ...changes }, change: form.set }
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

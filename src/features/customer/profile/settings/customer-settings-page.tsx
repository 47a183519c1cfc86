import { useEffect, useState } from 'react'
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
import { useAction } from '@/shell/saving/use-action'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { AccountLinks, Appearance, Privacy, Security } from './account-sections'
import { Notifications } from './notifications-section'
import type { SettingsChanges } from './setting-switch'

const draft = visitDraft<SettingsChanges>('brintova.settings')

export function CustomerSettingsPage() {
  const stored = usePageData(customerSettingsQuery())
  // Only what was touched is held and saved: the notification settings page edits the same record.
  const [changes, setChanges] = useState(draft.read)
  useEffect(() => draft.keep(changes), [changes])
  const change = (more: SettingsChanges) => setChanges(now => ({ ...now, ...more }))

  const save = useAction(() => saveSettings(changes), {
    done: 'تم حفظ الإعدادات بنجاح',
    onDone(saved) {
      queryClient.setQueryData(customerSettingsQuery().queryKey, saved)
      setChanges({})
      if (!saved.pushEnabled) return
      const userId = authController.state.user?.id ?? ''
      void appNotificationDeviceManager.syncForAuthenticatedUser(userId, { requestPermissionIfNeeded: false })
    },
  })

  function refresh() {
    setChanges({})
    return stored.reload()
  }

  return (
    <AppScaffold
      title="الإعدادات"
      onRefresh={refresh}
      footer={
        stored.data && (
          <div className="flex max-sm:*:grow">
            <AppButton
              label={save.busy ? 'جاري الحفظ...' : 'حفظ الإعدادات'}
              busy={save.busy}
              onPress={() => save.run()}
            />
          </div>
        )
      }
    >
      <PageState of={stored} errorTitle="تعذر تحميل الإعدادات">
        {loaded => {
          const editor = { settings: { ...loaded, ...changes }, change }
          const updated = loaded.updatedAt ? formatDate(loaded.updatedAt, 'yyyy-MM-dd') : 'غير محدد'
          return (
            <div className="@container grid grid-cols-1 gap-3">
              <AppCommerceHero icon={TuneIcon} title="تحكم كامل بتجربتك" subtitle={`آخر تحديث: ${updated}`} />
              <fieldset disabled={save.busy} className="grid min-w-0 grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
                <AccountLinks />
                <Appearance {...editor} />
                <Notifications {...editor} />
                <Privacy {...editor} />
                <Security {...editor} />
              </fieldset>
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

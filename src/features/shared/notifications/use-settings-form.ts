import { useEffect } from 'react'
import { authController } from '@/data/auth/auth-controller'
import { visitDraft } from '@/data/auth/personal-draft'
import { appNotificationDeviceManager } from '@/data/notifications/push/device-manager'
import type { CustomerSettingsModel } from '@/data/profile/customer-settings'
import { customerSettingsQuery } from '@/data/profile/profile-queries'
import { queryClient } from '@/data/query/query-client'
import { usePageData } from '@/shell/page/use-page-data'
import { useSave } from '@/shell/saving/use-save'
import { useFields } from '@/ui/fields/use-fields'

export type SettingsChanges = Partial<CustomerSettingsModel>

/** A page over the person's settings. Only what was touched is held and saved: other pages edit the same record. */
export function useSettingsForm(
  draft: string,
  send: (changes: SettingsChanges) => Promise<CustomerSettingsModel>,
  done: string,
) {
  const stored = usePageData(customerSettingsQuery())
  const form = useFields<SettingsChanges>({}, {}, { draft: visitDraft(draft) })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only news from the server refills the form
  useEffect(() => form.refill(stored.data ?? {}), [stored.data])
  const save = useSave(form, (_, changes) => send(changes), {
    done,
    lookIn: 'إعداداتك',
    onDone(saved) {
      queryClient.setQueryData(customerSettingsQuery().queryKey, saved)
      if (!saved.pushEnabled) return
      const userId = authController.state.user?.id ?? ''
      void appNotificationDeviceManager.syncForAuthenticatedUser(userId, { requestPermissionIfNeeded: false })
    },
  })
  return { stored, form, save }
}

import { useState } from 'react'
import { tr } from '@/core/texts/texts'
import { localeController } from '@/data/translations/locale-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import ChevronIcon from '~icons/material-symbols/chevron-left-rounded'
import NotificationsIcon from '~icons/material-symbols/notifications-outline-rounded'
import TranslateIcon from '~icons/material-symbols/translate-rounded'

export function SettingsPage() {
  const [failure, setFailure] = useState('')
  const refresh = useAction(() => localeController.loadCatalog(), {
    done: tr('common.success'),
    onDone: () => setFailure(''),
    onFail: setFailure,
  })
  return (
    <AppScaffold title={tr('settings.title')}>
      <div className="mx-auto grid max-w-3xl gap-4">
        <AppCard href="/settings/notifications">
          <span className="flex items-center gap-4">
            <AppIconContainer icon={NotificationsIcon} />
            <span className="min-w-0 flex-1">
              <span className="block font-bold">إعدادات الإشعارات</span>
              <span className="block text-sm text-muted">اختر ما يصلك من إشعارات، وعلى أي جهاز.</span>
            </span>
            <ChevronIcon aria-hidden className="size-6 shrink-0 text-muted" />
          </span>
        </AppCard>
        <AppCard>
          <div className="flex flex-wrap items-center gap-4">
            <AppIconContainer icon={TranslateIcon} />
            <div className="min-w-0 flex-1">
              <div className="font-bold">{tr('admin.i18n_catalog')}</div>
              <div role="status" className={cx('text-sm', failure ? 'text-danger' : 'text-muted')}>
                {failure || 'تحديث نصوص التطبيق.'}
              </div>
            </div>
            <AppButton
              outlined
              label={tr(failure ? 'common.retry' : 'common.refresh')}
              busy={refresh.busy}
              onPress={() => refresh.run()}
              className="max-sm:w-full"
            />
          </div>
        </AppCard>
      </div>
    </AppScaffold>
  )
}

import { ApiException } from '@/core/http/api-exception'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { AppEmptyState } from '@/ui/feedback/states'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'

export const isNotFound = (error: unknown) => error instanceof ApiException && error.statusCode === 404

/** Anybody can write a name into a link: what the server does not know gets no page that looks like a shop's. */
export function ProviderNotFound({ title }: { title: string }) {
  return (
    <AppScaffold title={title}>
      <AppEmptyState
        icon={StoreIcon}
        title="المزود غير موجود"
        message="قد يكون الرابط غير صحيح، أو أن المزود لم يعد في برنتوفا."
        actionLabel="العودة إلى السوق"
        actionHref="/marketplace"
      />
    </AppScaffold>
  )
}

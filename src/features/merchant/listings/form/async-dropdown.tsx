import type { ComponentProps } from 'react'
import type { PageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'

interface AsyncDropdownProps extends Omit<ComponentProps<typeof AppDropdown<string>>, 'choices'> {
  label: string
  of: PageData<readonly { id: string | number; name: string }[]>
  failure?: string
  /** Said when the list has nothing to choose. */
  empty?: string
}

/** A dropdown whose choices come from the server. */
export function AsyncDropdown({ of, failure, empty, ...field }: AsyncDropdownProps) {
  const choices = (of.data ?? []).map(({ id, name }) => ({ value: String(id), label: name }))
  return (
    <div className="grid min-w-0 content-start gap-2">
      <AppDropdown {...field} choices={choices} hint={of.loading ? 'جاري التحميل...' : field.hint} />
      {!of.data && of.error && (
        <AppNotice live tone="danger" actionLabel="إعادة المحاولة" onAction={of.reload} busy={of.reloading}>
          {failure ?? `تعذر تحميل ${field.label}`}
        </AppNotice>
      )}
      {empty && of.data?.length === 0 && <AppNotice tone="danger">{empty}</AppNotice>}
    </div>
  )
}

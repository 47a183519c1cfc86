import type { ReactNode } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Icon } from '@/ui/icon'

interface SearchSheetScaffoldProps {
  title: string
  subtitle?: string
  applyLabel?: string
  onApply: () => void
  resetLabel?: string
  onReset?: () => void
  onClose: () => void
  unseen?: boolean
  children: ReactNode
}

/** The frame of every filter sheet: sections that scroll, with the two buttons always in reach. */
export function SearchSheetScaffold(props: SearchSheetScaffoldProps) {
  const { title, subtitle, applyLabel = 'تطبيق الفلاتر', onApply, resetLabel = 'إعادة تعيين', onReset } = props
  return (
    <AppDialog
      kind="sheet"
      title={title}
      onDismiss={props.onClose}
      onSubmit={onApply}
      unseen={props.unseen}
      actions={
        <>
          <AppButton type="submit" label={applyLabel} />
          {onReset && <AppButton outlined label={resetLabel} onPress={onReset} />}
        </>
      }
    >
      {subtitle && <p className="mb-5 text-muted">{subtitle}</p>}
      <div className="grid gap-6">{props.children}</div>
    </AppDialog>
  )
}

interface SearchFilterSectionProps {
  title: string
  subtitle?: string
  icon?: Icon
  children: ReactNode
}

export function SearchFilterSection({ title, subtitle, icon: Icon, children }: SearchFilterSectionProps) {
  return (
    <section aria-label={title}>
      <h3 className="flex items-center gap-2 font-bold">
        {Icon && <Icon aria-hidden className="size-5 text-primary" />}
        {title}
      </h3>
      {subtitle && <p className="text-sm text-muted">{subtitle}</p>}
      <div className="mt-3">{children}</div>
    </section>
  )
}

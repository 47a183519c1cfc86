import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'

interface FieldFrameProps {
  id: string
  label?: ReactNode
  error?: string
  help?: ReactNode
  children: ReactNode
  className?: string
}

/** The label above a field and the line below it, the same for every kind of field. */
export function FieldFrame({ id, label, error, help, children, className }: FieldFrameProps) {
  return (
    <div className={cx('min-w-0', className)}>
      {label && (
        <label htmlFor={id} className="mb-1.5 block text-sm font-bold">
          {label}
        </label>
      )}
      {children}
      {(error || help) && (
        <p id={`${id}-note`} className={cx('mt-1.5 text-sm', error ? 'font-medium text-danger' : 'text-muted')}>
          {error || help}
        </p>
      )}
    </div>
  )
}

export const fieldLook = (error?: string) =>
  cx(
    'w-full min-h-12 rounded-field border bg-surface px-3.5 text-base transition-colors placeholder:text-muted disabled:bg-sunken disabled:text-muted',
    'focus:border-primary focus:outline-2 focus:outline-offset-0 focus:outline-primary/30',
    error ? 'border-danger' : 'border-muted/50',
  )

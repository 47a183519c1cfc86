import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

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
          {isolate(label)}
        </label>
      )}
      {children}
      {(error || help) && (
        <p id={`${id}-note`} className={cx('mt-1.5 text-sm', error ? 'font-medium text-danger' : 'text-muted')}>
          {isolate(error || help)}
        </p>
      )}
    </div>
  )
}

export const fieldLook = (error?: string) =>
  cx(
    'w-full min-h-12 rounded-field border bg-surface px-3.5 text-base transition-colors placeholder:text-muted disabled:bg-sunken disabled:text-muted',
    'focus:outline-2 focus:-outline-offset-1',
    error ? 'border-danger focus:outline-danger' : 'border-field focus:outline-primary',
  )

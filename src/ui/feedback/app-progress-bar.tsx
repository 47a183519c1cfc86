import { cx } from '@/ui/cx'

interface AppProgressBarProps {
  /** What is under way, for screen readers. */
  label: string
  /** 0 to 100; without it the bar only says that work goes on. */
  value?: number
  /** Classes such as "h-1" and "text-danger", which colours it. */
  className?: string
}

export function AppProgressBar({ label, value, className = 'h-2 text-primary' }: AppProgressBarProps) {
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuenow={value === undefined ? undefined : Math.round(value)}
      className={cx('overflow-hidden rounded-full bg-sunken', className)}
    >
      <div
        className={cx('h-full rounded-full bg-current', value === undefined ? 'w-1/3 animate-slide' : 'transition-all')}
        style={value === undefined ? undefined : { width: `${Math.min(100, Math.max(0, value))}%` }}
      />
    </div>
  )
}

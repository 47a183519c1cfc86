import type { ReactNode } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'

interface AppCommerceHeroProps {
  title: string
  subtitle?: string
  /** A short line above the title. */
  eyebrow?: string
  icon?: Icon
  actionLabel?: string
  onAction?: () => void
  secondaryLabel?: string
  onSecondary?: () => void
  /** At the end of the title's row, an icon button for one. */
  trailing?: ReactNode
  children?: ReactNode
  className?: string
}

/** The banner that opens a page: where the person is, and the one thing to do next. */
export function AppCommerceHero(props: AppCommerceHeroProps) {
  const { title, subtitle, eyebrow, icon: Icon, actionLabel, onAction, secondaryLabel, onSecondary } = props
  return (
    <section
      data-theme="dark"
      className={cx(
        'flex animate-enter flex-col justify-between gap-5 rounded-card bg-dark-card bg-linear-to-bl from-white/8 to-transparent p-5 text-ink sm:p-7',
        props.className,
      )}
    >
      <div>
        <div className="flex items-center gap-3">
          {Icon && (
            <span className="grid size-12 shrink-0 place-items-center rounded-field bg-white/10">
              <Icon aria-hidden className="size-7" />
            </span>
          )}
          <div className="min-w-0 flex-1">
            {eyebrow?.trim() && <div className="mb-0.5 text-sm font-bold text-primary-ink">{eyebrow}</div>}
            <h2
              aria-label={subtitle ? `${title}. ${subtitle}` : title}
              className="text-xl leading-snug font-bold sm:text-2xl"
            >
              {title}
            </h2>
          </div>
          {props.trailing}
        </div>
        {subtitle && (
          <p aria-hidden className="mt-3 text-white/85">
            {subtitle}
          </p>
        )}
      </div>
      {props.children}
      {(actionLabel?.trim() || secondaryLabel?.trim()) && (
        <div className="flex flex-wrap gap-3">
          {actionLabel?.trim() && <AppButton label={actionLabel} onPress={onAction} />}
          {secondaryLabel?.trim() && <AppButton tone="soft" label={secondaryLabel} onPress={onSecondary} />}
        </div>
      )}
    </section>
  )
}

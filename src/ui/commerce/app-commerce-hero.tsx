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
        'relative isolate flex animate-enter flex-col justify-center gap-4 overflow-hidden rounded-card bg-dark-card bg-linear-to-bl from-white/12 to-transparent p-5 text-ink sm:p-7',
        props.className,
      )}
    >
      {Icon && <Icon aria-hidden className="absolute -end-6 -bottom-8 -z-10 size-40 text-white/7" />}
      <div className="flex items-start gap-3">
        <div role="heading" aria-level={2} aria-label={subtitle ? `${title}. ${subtitle}` : title} className="flex-1">
          {eyebrow?.trim() && (
            <span className="mb-2 block w-fit rounded-full bg-white/12 px-3 py-1 text-xs font-bold">{eyebrow}</span>
          )}
          <span className="block text-xl font-bold text-balance sm:text-2xl">{title}</span>
          {subtitle && <span className="mt-1 block text-white/85">{subtitle}</span>}
        </div>
        {props.trailing}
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

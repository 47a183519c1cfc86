import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'

interface AppCommerceHeroProps {
  /** Left out where the top bar says the same. */
  title?: string
  subtitle?: string
  /** A few words beside the title. */
  eyebrow?: string
  icon?: Icon
  actionLabel?: string
  onAction?: () => void
  /** In place of `onAction`, where the action opens a page. */
  actionHref?: Address
  secondaryLabel?: string
  onSecondary?: () => void
  secondaryHref?: Address
  /** Small buttons of the page's own, after those two. */
  actions?: ReactNode
  /** At the end of the title's row, an icon button for one. */
  trailing?: ReactNode
  /** Mostly `AppHeroFigures`. */
  children?: ReactNode
  /** Above a list: on a phone the subtitle and the figures take one line each, so that the first row is in sight. */
  low?: boolean
  className?: string
}

const lowOnPhones =
  'max-sm:gap-y-1 max-sm:py-2 max-sm:[&_p]:truncate max-sm:[&_dl]:flex max-sm:[&_dl]:flex-nowrap max-sm:[&_dl]:overflow-x-auto max-sm:[&_dl]:[scrollbar-width:none] max-sm:[&_dt]:whitespace-nowrap'

/**
 * The low header that opens a page: title, figures and actions, in one row where there is room.
 *
 *   <AppCommerceHero title="الطلبات" subtitle="…" actionLabel="منتج جديد" actionHref="/merchant/listings/create">
 *     <AppHeroFigures figures={[[12, 'جديدة'], [3, 'متأخرة']]} />
 *   </AppCommerceHero>
 */
export function AppCommerceHero(props: AppCommerceHeroProps) {
  const { title, subtitle, eyebrow, icon: Icon, actionLabel, secondaryLabel, actions, children } = props
  return (
    <section
      data-theme="dark"
      className={cx(
        'flex flex-wrap items-center gap-x-3 gap-y-1.5 rounded-card bg-dark-card px-4 py-2 text-ink sm:gap-x-6 sm:gap-y-2 sm:py-3',
        // Chips and outlined buttons stand on the green. Important, because the theme's variables outrank every layer.
        '[--line:#ffffff59]! [--surface:var(--dark-card)]!',
        props.low && lowOnPhones,
        props.className,
      )}
    >
      <div className={cx('flex min-w-0 flex-[1_1_17rem] items-center gap-3', children && 'max-sm:basis-32')}>
        {Icon && (
          <span className="grid size-11 shrink-0 place-items-center rounded-field bg-white/10 max-sm:hidden">
            <Icon aria-hidden className="size-6" />
          </span>
        )}
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-baseline gap-x-2">
            {title && <h2 className="min-w-0 font-bold sm:text-lg">{isolate(title)}</h2>}
            {eyebrow?.trim() && <span className="min-w-0 text-xs font-bold text-primary-ink">{isolate(eyebrow)}</span>}
          </div>
          {subtitle && (
            // Above the rows of a list every line of a phone's screen counts.
            <p className={cx('text-xs text-white/85 sm:text-sm', children && 'max-sm:line-clamp-1')}>
              {isolate(subtitle)}
            </p>
          )}
        </div>
        {props.trailing}
      </div>
      {children && <div className="grid min-w-0 flex-[1_1_22rem] gap-2 max-sm:order-last">{children}</div>}
      {(actionLabel?.trim() || secondaryLabel?.trim() || actions) && (
        <div className="flex max-w-full flex-wrap gap-2">
          {actionLabel?.trim() && (
            <AppButton small label={actionLabel} onPress={props.onAction} href={props.actionHref} />
          )}
          {secondaryLabel?.trim() && (
            <AppButton
              small
              tone="soft"
              label={secondaryLabel}
              onPress={props.onSecondary}
              href={props.secondaryHref}
            />
          )}
          {actions}
        </div>
      )}
    </section>
  )
}

import { useLayoutEffect, useRef } from 'react'
import { go } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { cx } from '@/ui/cx'
import { confirmLogout } from '@/ui/dialogs/confirm'
import { Logo } from '@/ui/layout/logo'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import { NavigationIcon } from './navigation-icon'
import { type Area, openItem } from './use-area'

export interface DashboardSidebarProps {
  place: Area
  className?: string
  /** Called before the way leads on, by a drawer that has to close first. */
  onLeave?: () => Promise<void> | void
}

/** Every page brings its own menu; it stands where the last one was left. */
let scrolled = 0

/** All that the person may open here: beside the page on wide screens, in a drawer on a phone. */
export function DashboardSidebar({ place: { items, selected }, className, onLeave }: DashboardSidebarProps) {
  const name = useAuth(state => (state.status === 'authenticated' ? state.user?.displayName : null))

  const list = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    list.current?.scrollTo(0, scrolled)
    list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' })
  }, [])

  const leave = async () => {
    if (!(await confirmLogout())) return
    await onLeave?.()
    await authController.logout()
    go('/login', { replace: true })
  }

  return (
    <aside className={cx('flex-col border-e border-line bg-surface', className)}>
      <div className="flex items-center gap-3 border-b border-line p-4">
        <span className="grid size-11 shrink-0 place-items-center rounded-field bg-white shadow-card">
          <Logo className="size-7" />
        </span>
        <span className="min-w-0">
          <span className="block text-lg leading-tight font-bold">{tr('app.name')}</span>
          <span className="block truncate text-sm text-muted">{name ?? tr('auth.guest')}</span>
        </span>
      </div>
      <nav
        ref={list}
        aria-label="القائمة"
        onScroll={({ currentTarget }) => {
          scrolled = currentTarget.scrollTop
        }}
        className="flex-1 overflow-y-auto overscroll-contain p-2"
      >
        {items.map(item => (
          <button
            key={item.id}
            type="button"
            aria-current={item === selected ? 'page' : undefined}
            onClick={async () => {
              await onLeave?.()
              openItem(item)
            }}
            className={cx(
              'flex min-h-12 w-full items-center gap-3 rounded-field px-3 text-start',
              item === selected ? 'bg-primary-soft font-bold text-primary-ink' : 'hover:bg-sunken',
            )}
          >
            <span className="shrink-0 text-[1.4rem]">
              <NavigationIcon name={item.icon} />
            </span>
            <span className="min-w-0 truncate">{tr(item.label)}</span>
          </button>
        ))}
      </nav>
      {name != null && (
        <div className="border-t border-line p-2 pb-[max(0.5rem,env(safe-area-inset-bottom))]">
          <button
            type="button"
            onClick={leave}
            className="flex min-h-12 w-full items-center gap-3 rounded-field px-3 text-start font-medium text-danger hover:bg-danger-soft"
          >
            <LogoutIcon aria-hidden className="shrink-0 text-[1.4rem]" />
            {tr('auth.logout')}
          </button>
        </div>
      )}
    </aside>
  )
}

/*
 * Draws the full menu with the person's name above it and the sign-out button below.
 * `DashboardSidebar` is a memo around `Sidebar`, which groups the entries with `menuGroups` and
 * reads the sign-in state and alert counts from their stores, so those still update while the memo
 * holds. The scroll position lives in the module and passes from one mounted sidebar to the next.
 * Where a drawer holds the menu, `onLeave` comes first and navigation follows.
 */
import { useLayoutEffect, useMemo, useRef } from 'react'
import { textsVersion, tr } from '@/core/texts/texts'
import { useAuth } from '@/data/auth/auth-controller'
import { AppLink } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'
import { Logo } from '@/ui/layout/logo'
import LogoutIcon from '~icons/material-symbols/logout-rounded'
import { appAlertCountForNavigationItem, useFrameBadges } from '../frame-badges'
import { askSignOut } from '../sign-out'
import { type Area, openItem } from '../use-area'
import { menuGroups } from './menu-groups'
import { NavigationIcon } from './navigation-icon'

export interface DashboardSidebarProps {
  place: Area
  /**
   * Has to bring the display mode: the root sets only `flex-col`, so the drawer passes `flex
   * h-full`.
   */
  className?: string
  /** Called before the way leads on, by a drawer that has to close first. */
  onLeave?: () => Promise<void> | void
}

/** Every page mounts its own sidebar, so the scroll position is kept here. */
let scrolled = 0

/**
 * Shared by the links and the sign-out button so that they line up; rows are lower where the
 * pointer is a mouse.
 */
const row =
  'flex min-h-12 w-full items-center gap-3 rounded-field px-3 text-start -outline-offset-2 pointer-fine:min-h-10'

/** All that the person may open here: beside the page on wide screens, in a drawer on a phone. */
export function DashboardSidebar(props: DashboardSidebarProps) {
  // The memo lists `place.items` and `place.selected` instead of `place`, so a new `place` object
  // with the same contents does not redraw the menu. Whatever else `Sidebar` comes to read from
  // its props must join the list, or it will go stale. `textsVersion()` is there because `tr` is
  // called inside and its texts are no prop.
  const { place, className, onLeave } = props
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page redraws at every letter and filter; its menu need not
  return useMemo(() => <Sidebar {...props} />, [place.items, place.selected, className, onLeave, textsVersion()])
}

function Sidebar({ place: { items, selected }, className, onLeave }: DashboardSidebarProps) {
  // Null for a guest, which shows the guest label and leaves out the sign-out button.
  const name = useAuth(state => (state.status === 'authenticated' ? state.user?.displayName : null))

  const alerts = useFrameBadges()

  const list = useRef<HTMLElement>(null)
  // Runs before the browser paints, so the list does not visibly jump. The order counts: the old
  // position is restored first, then the selected entry is brought in only if it is out of view.
  // The other way round, the restore could push it out again.
  useLayoutEffect(() => {
    list.current?.scrollTo(0, scrolled)
    list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' })
  }, [])

  return (
    <aside className={cx('flex-col border-e border-line bg-surface', className)}>
      <div className="flex items-center gap-3 min-h-[57px] border-b border-line px-4 py-1">
        <span className="grid size-10 shrink-0 place-items-center rounded-field bg-white shadow-card">
          <Logo className="size-7" />
        </span>
        <span className="min-w-0">
          <span className="block leading-tight font-bold">{tr('app.name')}</span>
          <span className="block truncate text-sm text-muted">{name ?? tr('auth.guest')}</span>
        </span>
      </div>
      <nav
        ref={list}
        aria-label="القائمة"
        onScroll={({ currentTarget }) => {
          // Scrolling done by the effect above fires this too, so the kept value includes its
          // correction.
          scrolled = currentTarget.scrollTop
        }}
        className="flex-1 overflow-y-auto overscroll-contain p-2"
      >
        {menuGroups(items).map(({ title, items }) => (
          <div key={title} role="group" aria-label={title || undefined}>
            {title && (
              <div className="mt-2 border-t border-line px-3 pt-2.5 pb-1 text-xs font-bold text-muted">{title}</div>
            )}
            {items.map(item => (
              <AppLink
                key={item.id}
                href={item.route}
                aria-current={item === selected ? 'page' : undefined}
                onFollow={async () => {
                  // The drawer's promise resolves only after it has closed; opening the entry
                  // earlier would mix with the removal of the drawer's history entry. Beside the
                  // page there is no `onLeave`, and the entry opens at once.
                  await onLeave?.()
                  openItem(item)
                }}
                className={cx(
                  row,
                  item === selected ? 'bg-primary-soft font-bold text-primary-ink' : 'hover:bg-sunken',
                )}
              >
                <span className="shrink-0 text-[22px]">
                  <NavigationIcon name={item.icon} />
                </span>
                <span className="min-w-0 flex-1 py-1 leading-tight">{tr(item.label)}</span>
                <WaitingCount count={appAlertCountForNavigationItem(item.id, alerts)} />
              </AppLink>
            ))}
          </div>
        ))}
      </nav>
      {name != null && (
        <div className="border-t border-line p-2 pb-[max(0.5rem,env(safe-area-inset-bottom))]">
          <button
            type="button"
            onClick={() => askSignOut(onLeave)}
            className={cx(row, 'font-medium text-danger hover:bg-danger-soft')}
          >
            <LogoutIcon aria-hidden className="shrink-0 text-[22px]" />
            {tr('auth.logout')}
          </button>
        </div>
      )}
    </aside>
  )
}

/**
 * Shows 99 as it is and 100 as "99+", so the pill stays narrow. `bdi` keeps the plus sign on its
 * side of the number within right-to-left text.
 */
function WaitingCount({ count = 0 }: { count?: number }) {
  if (count <= 0) return null
  return (
    <bdi className="shrink-0 rounded-full bg-danger px-2 text-xs leading-normal font-bold text-surface">
      {count > 99 ? '99+' : count}
    </bdi>
  )
}

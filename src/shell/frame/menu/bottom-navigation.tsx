/*
 * Draws the bar at the bottom of small screens from the same `Area` that feeds the sidebar. The
 * entries and the selected one come in through `place`, the counts from the shared
 * `useFrameBadges` store, so the bar redraws when a count changes even if the page does not. A tap
 * goes through `AppLink` and then `openItem`, as in the sidebar, but with no drawer to close
 * first.
 */
import { tr } from '@/core/texts/texts'
import { AppLink } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'
import { AppCountBadge } from '@/ui/feedback/app-count-badge'
import { appAlertCountForNavigationItem, useFrameBadges } from '../frame-badges'
import { type Area, openItem } from '../use-area'
import { NavigationIcon } from './navigation-icon'

/** The four places that a person of this area goes to most. */
export function BottomNavigation({ place: { items, selected } }: { place: Area }) {
  // The order of `items` decides who gets a place. Of six entries whose second is secondary, the
  // first, third, fourth and fifth are shown.
  const main = items.filter(item => !item.secondary).slice(0, 4)
  const alerts = useFrameBadges()
  // Without a primary entry there is no bar at all, rather than an empty strip. The check stands
  // after `useFrameBadges` because a hook may not be skipped between renders.
  if (!main.length) return null
  return (
    <nav
      aria-label="التنقل الرئيسي"
      // Above an open keyboard it would take the room of what one types.
      className="fixed inset-x-0 bottom-0 z-20 flex border-t border-line bg-surface pb-[env(safe-area-inset-bottom)] lg:hidden print:hidden [@media(height<28rem)]:in-[:has(:read-write:focus)]:hidden"
    >
      {main.map(item => {
        // Compares objects, not ids, so `selected` has to be the very entry from `items`; a copy
        // would not light up. When the selected page is secondary or comes after the fourth, no
        // place is marked.
        const isSelected = item === selected
        return (
          <AppLink
            key={item.id}
            href={item.route}
            aria-current={isSelected ? 'page' : undefined}
            onFollow={() => openItem(item)}
            className={cx(
              'flex min-h-15 min-w-0 flex-1 flex-col items-center justify-center text-xs leading-normal -outline-offset-2',
              isSelected ? 'font-bold text-primary-ink' : 'text-muted',
            )}
          >
            <AppCountBadge count={appAlertCountForNavigationItem(item.id, alerts)} label="الجديد">
              <span className={cx('rounded-full px-4.5 py-1 text-[24px]', isSelected && 'bg-primary-soft')}>
                <NavigationIcon name={item.icon} />
              </span>
            </AppCountBadge>
            <span className="max-w-full truncate max-[25rem]:text-[0.6875rem]">{tr(item.label)}</span>
          </AppLink>
        )
      })}
    </nav>
  )
}

import { tr } from '@/core/texts/texts'
import { cx } from '@/ui/cx'
import { NavigationIcon } from './navigation-icon'
import { type Area, openItem } from './use-area'

/** The four places that a person of this area goes to most. */
export function BottomNavigation({ place: { items, selected } }: { place: Area }) {
  const main = items.filter(item => !item.secondary).slice(0, 4)
  if (!main.length) return null
  return (
    <nav
      aria-label="التنقل الرئيسي"
      className="fixed inset-x-0 bottom-0 z-20 flex border-t border-line bg-surface pb-[env(safe-area-inset-bottom)] lg:hidden"
    >
      {main.map(item => {
        const isSelected = item === selected
        return (
          <button
            key={item.id}
            type="button"
            aria-current={isSelected ? 'page' : undefined}
            onClick={() => openItem(item)}
            className={cx(
              'flex h-16 min-w-0 flex-1 flex-col items-center justify-center gap-0.5 text-xs',
              isSelected ? 'font-bold text-primary-ink' : 'text-muted',
            )}
          >
            <span className={cx('rounded-full px-4.5 py-1 text-[1.5rem]', isSelected && 'bg-primary-soft')}>
              <NavigationIcon name={item.icon} />
            </span>
            <span className="max-w-full truncate px-1">{tr(item.label)}</span>
          </button>
        )
      })}
    </nav>
  )
}

import { type KeyboardEvent, useEffect, useRef } from 'react'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'

export interface AppTab<Value extends string> {
  value: Value
  label: string
  icon?: Icon
  count?: number
}

interface AppTabsProps<Value extends string> {
  /** What is switched here, for screen readers. */
  label: string
  tabs: readonly AppTab<Value>[]
  value: Value
  onChange: (value: Value) => void
}

/** One of several views of a page. More than fit the screen scroll sideways, the chosen one always in sight. */
export function AppTabs<Value extends string>({ label, tabs, value, onChange }: AppTabsProps<Value>) {
  const chosen = useRef<HTMLButtonElement>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another value means another chosen tab
  useEffect(() => {
    const row = chosen.current?.parentElement
    // Only the row moves: scrolling the tab into view would move the page too.
    row?.scrollTo({ left: offsetToMiddle(row, chosen.current), behavior: 'smooth' })
  }, [value])

  const move = (event: KeyboardEvent<HTMLDivElement>) => {
    const at = tabs.findIndex(tab => tab.value === value)
    const to = { ArrowLeft: at + 1, ArrowRight: at - 1, Home: 0, End: tabs.length - 1 }[event.key]
    const next = to === undefined ? undefined : tabs[(to + tabs.length) % tabs.length]
    if (!next) return
    event.preventDefault()
    onChange(next.value)
    event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')[tabs.indexOf(next)]?.focus()
  }

  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={move}
      className="flex max-w-full gap-1 overflow-x-auto rounded-field bg-sunken p-1 sm:w-fit [scrollbar-width:none]"
    >
      {tabs.map(({ value: own, label: name, icon: Icon, count }) => {
        const selected = own === value
        return (
          <button
            key={own}
            ref={selected ? chosen : undefined}
            type="button"
            role="tab"
            aria-selected={selected}
            tabIndex={selected ? 0 : -1}
            onClick={() => onChange(own)}
            className={cx(
              'flex min-h-11 flex-1 shrink-0 items-center justify-center gap-2 rounded-lg px-3 -outline-offset-2 sm:flex-none sm:px-4 pointer-fine:min-h-10 text-sm font-bold whitespace-nowrap transition-colors',
              selected
                ? 'bg-raised text-primary-ink shadow-card inset-ring inset-ring-primary'
                : 'text-muted hover:text-ink',
            )}
          >
            {Icon && <Icon aria-hidden className="size-5" />}
            {name}
            {count !== undefined && (
              <span className={cx('rounded-full px-2 text-xs', selected ? 'bg-primary-soft' : 'bg-veil')}>{count}</span>
            )}
          </button>
        )
      })}
    </div>
  )
}

function offsetToMiddle(row: HTMLElement, tab: HTMLElement | null) {
  if (!tab) return row.scrollLeft
  const [around, own] = [row.getBoundingClientRect(), tab.getBoundingClientRect()]
  return row.scrollLeft + own.left + own.width / 2 - (around.left + around.width / 2)
}

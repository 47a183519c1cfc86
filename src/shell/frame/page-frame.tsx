import { type ReactNode, useEffect } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import ArrowIcon from '~icons/material-symbols/arrow-forward-rounded'

interface AppBarProps {
  title: ReactNode
  onBack?: () => void
  /** Before the title: the menu button of an area. */
  leading?: ReactNode
  actions?: ReactNode
}

export function AppBar({ title, onBack, leading, actions }: AppBarProps) {
  return (
    <header className="sticky top-0 z-20 border-b border-line bg-surface pt-[env(safe-area-inset-top)] print:static">
      <div className="mx-auto flex min-h-14 max-w-[100rem] items-center px-2 sm:px-4 print:[&>:not(h1)]:hidden">
        {leading}
        {onBack && <AppIconButton icon={ArrowIcon} label="رجوع" onPress={onBack} />}
        {/* Two lines, so that a narrow phone shows the number in "طلب BR-7093" too. */}
        <h1
          className={cx(
            'line-clamp-2 min-w-0 flex-1 ps-1 text-lg leading-tight font-bold',
            !leading && !onBack && 'ps-2',
          )}
        >
          {isolate(title)}
        </h1>
        {actions}
      </div>
    </header>
  )
}

/** The browser's tab and the phone's list of apps name the page too. */
export function usePageTitle(title: ReactNode) {
  useEffect(() => {
    if (typeof title === 'string') document.title = `${title} | برنتوفا`
  }, [title])
}

interface PageFrameProps extends AppBarProps {
  children: ReactNode
}

/** A page that stands alone, without the navigation of an area: signing in, registering. */
export function PageFrame({ children, ...bar }: PageFrameProps) {
  usePageTitle(bar.title)
  return (
    <div className="flex min-h-(--screen) flex-col">
      <AppBar {...bar} />
      <main className="flex flex-1 flex-col">{children}</main>
    </div>
  )
}

import { type ReactNode, useEffect } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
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
    <header className="sticky top-0 z-20 border-b border-line bg-surface pt-[env(safe-area-inset-top)]">
      <div className="mx-auto flex h-14 max-w-[100rem] items-center px-2 sm:px-4">
        {leading}
        {onBack && <AppIconButton icon={ArrowIcon} label="رجوع" onPress={onBack} />}
        <Title className={cx('px-1', !leading && !onBack && 'ps-2')}>{title}</Title>
        {actions}
      </div>
    </header>
  )
}

/**
 * One line. Where "طلب BR-7093" finds no room, the number stays whole: the words before it are cut off, or wrap out of
 * sight when next to nothing of them would be left.
 */
function Title({ children, className }: { children: ReactNode; className: string }) {
  const [, words, number] = (typeof children === 'string' && /^(.* )(\S*\d\S*)$/.exec(children)) || [null, children]
  return (
    <h1
      className={cx(
        'flex h-7 min-w-0 flex-1 flex-row-reverse flex-wrap justify-end gap-x-1 overflow-hidden text-lg font-bold',
        className,
      )}
    >
      <span className="max-w-max flex-[1_1_2.5rem] truncate">{words}</span>
      {number && (
        <bdi dir="ltr" className="order-first max-w-full truncate">
          {number}
        </bdi>
      )}
    </h1>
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
    <div className="flex min-h-dvh flex-col">
      <AppBar {...bar} />
      <main className="flex flex-1 flex-col">{children}</main>
    </div>
  )
}

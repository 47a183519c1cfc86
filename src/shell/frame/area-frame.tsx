import type { ReactNode } from 'react'
import { go, goBack } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppRefreshIndicator } from '@/ui/layout/app-refresh-indicator'
import { useWide } from '@/ui/use-wide'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { BottomNavigation } from './bottom-navigation'
import { MenuButton } from './menu-button'
import { AppBar, usePageTitle } from './page-frame'
import { DashboardSidebar } from './sidebar'
import type { Area } from './use-area'

export interface FrameProps {
  title: ReactNode
  children: ReactNode
  /** Buttons at the end of the top bar. */
  actions?: ReactNode
  bottomNavigation?: boolean
  /** Pulling the page down runs this. */
  onRefresh?: () => Promise<unknown>
  /** Stays in sight at the lower edge, above the menu: the one thing to do on this page. */
  footer?: ReactNode
  /** Leaves the space around the content to the page. */
  bleed?: boolean
}

const safeBackTargets: Partial<Record<AppNavigationArea, string>> = { public: '/marketplace', customer: '/marketplace' }

/** The menus of an area around a page, its title, the way back, and room for the content. */
export function AreaFrame({ place, ...props }: FrameProps & { place: Area }) {
  const { title, children, actions, bottomNavigation = true, onRefresh, footer, bleed } = props
  const { area, path, items, selected } = place
  const isMain = selected?.route === path
  const safeBackTarget = safeBackTargets[area] ?? selected?.route ?? items[0]?.route ?? '/marketplace'
  usePageTitle(title)

  const content = (
    <div className={cx('mx-auto w-full max-w-[75rem] min-[90rem]:max-w-[85rem]', !bleed && 'p-4 sm:p-6')}>
      {children}
    </div>
  )
  return (
    <div className="min-h-dvh lg:ps-67">
      {useWide() && <DashboardSidebar place={place} className="fixed inset-y-0 start-0 flex w-67" />}
      <AppBar
        title={title}
        leading={isMain && <MenuButton place={place} />}
        onBack={isMain ? undefined : () => goBack(safeBackTarget)}
        actions={
          <>
            {actions}
            {area === 'customer' && path !== '/marketplace/cart' && (
              <AppIconButton icon={CartIcon} label={tr('nav.cart')} onPress={() => go('/marketplace/cart')} />
            )}
          </>
        }
      />
      <main className={cx(bottomNavigation && 'pb-20 lg:pb-4', footer && 'pb-40')}>
        {onRefresh ? <AppRefreshIndicator onRefresh={onRefresh}>{content}</AppRefreshIndicator> : content}
      </main>
      {footer && (
        <div
          data-footer
          className={cx(
            'fixed inset-x-0 z-20 border-t border-line bg-surface lg:start-67 lg:bottom-0',
            bottomNavigation
              ? 'bottom-[calc(4rem+env(safe-area-inset-bottom))]'
              : 'bottom-0 pb-[env(safe-area-inset-bottom)]',
          )}
        >
          <div className="mx-auto max-w-[75rem] px-4 py-3 sm:px-6">{footer}</div>
        </div>
      )}
      {bottomNavigation && <BottomNavigation place={place} />}
    </div>
  )
}

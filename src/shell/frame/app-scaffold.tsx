import type { ReactNode } from 'react'
import { usePathname } from 'wouter/use-browser-location'
import { go, goBack } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import { useAuth } from '@/data/auth/auth-controller'
import { type AppNavigationArea, AppNavigationConfig } from '@/shell/navigation/navigation-config'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppRefreshIndicator } from '@/ui/layout/app-refresh-indicator'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { BottomNavigation } from './bottom-navigation'
import { MenuButton } from './menu-button'
import { AppBar, usePageTitle } from './page-frame'
import { DashboardSidebar } from './sidebar'

export interface AppScaffoldProps {
  title: ReactNode
  children: ReactNode
  /** The area whose menus surround the page; found from the person and the address unless given. */
  area?: AppNavigationArea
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

/** The frame of nearly every page: title, way back, the menus of the person's area, and room for the content. */
export function AppScaffold(props: AppScaffoldProps) {
  const { title, children, actions, bottomNavigation = true, onRefresh, footer, bleed } = props
  const auth = useAuth(state => state)
  const path = usePathname()
  const area = AppNavigationConfig.resolveShellArea(auth, path, props.area)
  const items = AppNavigationConfig.visibleItems(auth, area, null)
  const isMain = items.some(item => item.route === path)
  usePageTitle(title)

  const content = (
    <div className={cx('mx-auto w-full max-w-[75rem] min-[90rem]:max-w-[85rem]', !bleed && 'p-4 sm:p-6')}>
      {children}
    </div>
  )
  return (
    <div className="min-h-dvh lg:ps-67">
      <DashboardSidebar area={area} items={items} path={path} className="fixed inset-y-0 start-0 hidden w-67 lg:flex" />
      <AppBar
        title={title}
        leading={isMain && <MenuButton area={area} items={items} path={path} />}
        onBack={isMain ? undefined : () => goBack(safeBackTargets[area] ?? items[0]?.route ?? '/marketplace')}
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
          className={cx(
            'fixed inset-x-0 z-20 border-t border-line bg-surface lg:bottom-0 lg:ps-67',
            bottomNavigation
              ? 'bottom-[calc(4rem+env(safe-area-inset-bottom))]'
              : 'bottom-0 pb-[env(safe-area-inset-bottom)]',
          )}
        >
          <div className="mx-auto max-w-[75rem] px-4 py-3 sm:px-6">{footer}</div>
        </div>
      )}
      {bottomNavigation && <BottomNavigation items={items} path={path} />}
    </div>
  )
}

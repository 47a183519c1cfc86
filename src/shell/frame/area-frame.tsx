import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { goBack } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppRefreshIndicator } from '@/ui/layout/app-refresh-indicator'
import { sortAnew } from '@/ui/lists/refreshes'
import { useWide } from '@/ui/use-wide'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { LazyAlertActions } from './lazy-alert-actions'
import { BottomNavigation } from './menu/bottom-navigation'
import { LazySidebar } from './menu/lazy-sidebar'
import { MenuButton } from './menu/menu-button'
import { PageFooter } from './page-footer'
import { AppBar, usePageTitle } from './page-frame'
import { RefreshButton } from './refresh-button'
import type { Area } from './use-area'

export interface FrameProps {
  title: ReactNode
  children: ReactNode
  /** Buttons at the end of the top bar. */
  actions?: ReactNode
  bottomNavigation?: boolean
  /** Pulling the page down runs this, and so does the refresh button that the top bar then shows. */
  onRefresh?: () => Promise<unknown>
  /** The button's name. A page of the shop that gives one shows the button on a phone too. */
  refreshLabel?: string
  /** One row that stays at the lower edge, in place of the bottom menu: the one thing to do on this page. */
  footer?: ReactNode
  /** Leaves the space around the content to the page. */
  bleed?: boolean
  /** Where the back button leads, when that is not simply the page before. */
  onBack?: () => void
}

const safeBackTargets: Partial<Record<AppNavigationArea, Address>> = {
  public: '/marketplace',
  customer: '/marketplace',
}

/** The menus of an area around a page, its title, the way back, and room for the content. */
export function AreaFrame({ place, ...props }: FrameProps & { place: Area }) {
  const { title, children, actions, bottomNavigation = true, footer, bleed } = props
  const { onRefresh: refresh } = props
  const onRefresh = refresh && (() => refresh().finally(sortAnew))
  const { area, path, items, selected } = place
  const isMain = selected?.route === path
  const safeBackTarget = safeBackTargets[area] ?? selected?.route ?? items[0]?.route ?? '/marketplace'
  const hasBottomMenu = bottomNavigation && !footer
  // On a phone the shop's bar keeps its room for the title and the cart; there, pulling down is enough.
  const refreshLook = cx((area === 'customer' || area === 'public') && !props.refreshLabel && 'max-sm:hidden')
  usePageTitle(title)

  const content = (
    <div className={cx('mx-auto w-full max-w-[100rem]', !bleed && 'px-4 pt-3 pb-4 sm:px-6 sm:pt-4')}>{children}</div>
  )
  return (
    <div className="flex min-h-(--screen) flex-col lg:ps-67 print:ps-0">
      <button
        type="button"
        onClick={() => document.querySelector('main')?.focus()}
        className="fixed start-2 top-2 z-40 rounded-field bg-primary px-4 py-2 font-bold text-on-primary not-focus:sr-only max-lg:hidden"
      >
        تخطي القائمة
      </button>
      {useWide() && <LazySidebar place={place} className="fixed inset-y-0 start-0 flex w-67 print:hidden" />}
      <AppBar
        title={title}
        leading={isMain && <MenuButton place={place} />}
        onBack={isMain ? undefined : (props.onBack ?? (() => goBack(safeBackTarget)))}
        actions={
          <>
            {/* What comes with the data stands beside the title, which makes room: so no other button moves. */}
            {actions}
            {area === 'customer' && path !== '/marketplace' && path !== '/marketplace/cart' && (
              // A phone has it in the bottom menu; the shop's pages without that menu keep it up here.
              <AppIconButton
                icon={CartIcon}
                label={tr('nav.cart')}
                href="/marketplace/cart"
                className={cx((hasBottomMenu || !path.startsWith('/marketplace/')) && 'max-lg:hidden')}
              />
            )}
            {onRefresh && <RefreshButton onRefresh={onRefresh} label={props.refreshLabel} className={refreshLook} />}
            <LazyAlertActions items={items} />
          </>
        }
      />
      <main tabIndex={-1} className={cx('flex-1 outline-none', hasBottomMenu && 'pb-20 lg:pb-4')}>
        {onRefresh ? <AppRefreshIndicator onRefresh={onRefresh}>{content}</AppRefreshIndicator> : content}
      </main>
      {footer && <PageFooter>{footer}</PageFooter>}
      {hasBottomMenu && <BottomNavigation place={place} />}
    </div>
  )
}

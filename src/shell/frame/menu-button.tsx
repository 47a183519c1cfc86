import { tr } from '@/core/texts/texts'
import { AppIconButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import MenuIcon from '~icons/material-symbols/menu-rounded'
import type { DashboardSidebarProps } from './sidebar'

/** Opens the full menu on a phone; wide screens have it beside the page. */
export function MenuButton(menu: DashboardSidebarProps) {
  const open = async () => {
    const { MenuDrawer } = await import('./menu-drawer')
    const chosen = await ask(MenuDrawer, { menu })
    chosen?.()
  }
  return <AppIconButton icon={MenuIcon} label={tr('common.openMenu')} onPress={open} className="lg:hidden" />
}

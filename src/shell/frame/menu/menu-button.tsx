import { useRef } from 'react'
import { tr } from '@/core/texts/texts'
import { AppIconButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import MenuIcon from '~icons/material-symbols/menu-rounded'
import type { Area } from '../use-area'
import { MenuDrawer } from './menu-drawer'

/** Opens the full menu on a phone; wide screens have it beside the page. */
export function MenuButton({ place }: { place: Area }) {
  const opening = useRef(false)
  const open = async () => {
    // A second press would open a second one.
    if (opening.current) return
    opening.current = true
    try {
      const chosen = await ask(MenuDrawer, { place })
      chosen?.()
    } finally {
      opening.current = false
    }
  }
  return <AppIconButton icon={MenuIcon} label={tr('common.openMenu')} onPress={open} className="lg:hidden" />
}

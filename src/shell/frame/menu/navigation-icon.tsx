import type { ComponentType } from 'react'
import type { AppNavigationIconName } from '@/shell/navigation/navigation-config'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import HomeIcon from '~icons/material-symbols/home-outline-rounded'
import LoginIcon from '~icons/material-symbols/login-rounded'
import ReceiptLongIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import ShoppingCartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import { iconsOf } from './icons-of'

/** What visitors and customers see at once; the many others come after the first page. */
export const NavigationIcon: ComponentType<{ name: AppNavigationIconName }> = iconsOf(
  {
    category: CategoryIcon,
    home: HomeIcon,
    login: LoginIcon,
    'receipt-long': ReceiptLongIcon,
    search: SearchIcon,
    'shopping-cart': ShoppingCartIcon,
  },
  async () => (await import('./console-icons')).ConsoleIcon,
)

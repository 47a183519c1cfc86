import { Suspense } from 'react'
import type { AppNavigationIconName } from '@/shell/navigation/navigation-config'
import { lazyPart } from '@/ui/lazy'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import HomeIcon from '~icons/material-symbols/home-outline-rounded'
import LoginIcon from '~icons/material-symbols/login-rounded'
import ReceiptLongIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import ShoppingCartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'

/** What visitors and customers see at once; the many others come after the first page. */
const icons = {
  category: CategoryIcon,
  home: HomeIcon,
  login: LoginIcon,
  'receipt-long': ReceiptLongIcon,
  search: SearchIcon,
  'shopping-cart': ShoppingCartIcon,
}

type LaterName = Exclude<AppNavigationIconName, keyof typeof icons>

const LaterIcon = lazyPart(async () => {
  const { moreNavigationIcons } = await import('./more-navigation-icons')
  return ({ name }: { name: LaterName }) => {
    const Icon = moreNavigationIcons[name]
    return <Icon aria-hidden />
  }
})

export function NavigationIcon({ name }: { name: AppNavigationIconName }) {
  if (name in icons) {
    const Icon = icons[name as keyof typeof icons]
    return <Icon aria-hidden />
  }
  return (
    <Suspense fallback={<span className="block size-[1em]" />}>
      <LaterIcon name={name as LaterName} />
    </Suspense>
  )
}

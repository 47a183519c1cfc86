import { useMemo, useState } from 'react'
import { go } from '@/core/routes/go'
import { shownPage } from '@/core/routes/watch-page'
import { useAuth } from '@/data/auth/auth-controller'
import {
  type AppNavigationArea,
  AppNavigationConfig,
  type AppNavigationItem,
  type NavigationPlan,
} from '@/shell/navigation/navigation-config'
import { allOrders } from '@/shell/navigation/paths'
import { useFrameBadges } from './frame-badges'
import { usePlan } from './use-plan'

/** Until the plan is known the menu shows all it could hold, so that no entry jumps away from under a finger. */
const unknownPlan: NavigationPlan = { hasActiveUsableSubscription: true, moduleAllowed: () => true }

/** Where a page stands: its area, the menu of that area, and the entry of the menu that the page belongs to. */
export function useArea(requested?: AppNavigationArea) {
  const auth = useAuth(state => state)
  const [path] = useState(shownPage.path)
  const area = AppNavigationConfig.resolveShellArea(auth, path, requested)
  const plan = usePlan(area)
  const known = plan.data ?? unknownPlan
  const items = useMemo(() => AppNavigationConfig.visibleItems(auth, area, known), [auth, area, known])
  return { area, path, plan, items, selected: AppNavigationConfig.selectedItem(items, path) }
}

export type Area = ReturnType<typeof useArea>

/** Opens an entry of a menu. A second press of the same one leads nowhere else, unless it counts new orders. */
export function openItem({ id, route }: AppNavigationItem) {
  const hasNewOrders = id === 'merchant.orders' && useFrameBadges.getState().newOrderCount > 0
  const isHere = location.pathname === route
  if (hasNewOrders) go(allOrders, { replace: isHere && location.search !== '' })
  else if (!isHere) go(route)
}

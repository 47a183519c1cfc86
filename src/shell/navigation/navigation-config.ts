import type { AuthState } from '@/data/auth/auth-state'
import {
  adminItems,
  applicantItems,
  customerItems,
  driverItems,
  financeItems,
  merchantItems,
  sharedItems,
  supportItems,
  visitorItems,
  warehouseItems,
  workshopItems,
} from './navigation-items'
import { areaOf, pathOf } from './paths'
import { isDoorOpen, redirectFor } from './redirect'

const areas = {
  public: visitorItems,
  customer: customerItems,
  merchant: merchantItems,
  workshop: workshopItems,
  warehouse: warehouseItems,
  driver: driverItems,
  support: supportItems,
  finance: [...financeItems, ...merchantItems.filter(({ id }) => /finance|invoices|payment/.test(id))],
  admin: [...adminItems, ...financeItems, ...supportItems],
  settings: [...merchantItems, ...customerItems, ...adminItems].filter(({ id }) => id.endsWith('.settings')),
}

export type AppNavigationArea = keyof typeof areas
export type AppNavigationItem =
  (typeof areas)[AppNavigationArea][number] | (typeof applicantItems | typeof sharedItems)[number]
/** Every name that the shell needs an icon for. */
export type AppNavigationIconName = AppNavigationItem['icon']

/** What the menus ask of a provider's subscription. */
export interface NavigationPlan {
  hasActiveUsableSubscription: boolean
  moduleAllowed(id: string): boolean
}

/** For people with more than one console. */
const consoles = [merchantItems, workshopItems, warehouseItems, driverItems, supportItems].flatMap(
  (items: readonly AppNavigationItem[]) => items.slice(0, 1),
)

/** Pages that stand under the item of another one. */
const parents = new Map([
  ['/admin/operations', '/admin/control-center'],
  ['/merchant/employees', '/merchant/team'],
  ['/merchant/roles-permissions', '/merchant/team'],
])

function isInPlan(plan: NavigationPlan | null, item: AppNavigationItem) {
  if (item.withoutPlan || !/^(merchant|workshop)\./.test(item.id)) return true
  return plan?.hasActiveUsableSubscription === true && plan.moduleAllowed(item.module ?? item.id)
}

/** The entries that lead a person somewhere. They are asked for at every page, and again when the plan has come. */
const leading = new WeakMap<AuthState, Map<string, boolean>>()

function leadsThere(state: AuthState, { route }: AppNavigationItem) {
  const known = leading.get(state) ?? new Map<string, boolean>()
  leading.set(state, known)
  const leads = known.get(route) ?? redirectFor(state, route) === null
  known.set(route, leads)
  return leads
}

function homeArea(state: AuthState): AppNavigationArea {
  if (state.canAccessCustomerArea) return 'customer'
  if (state.isSupport) return 'support'
  if (state.canOpenDriverConsole) return 'driver'
  if (state.isWorkshop) return 'workshop'
  if (state.isMerchant) return 'merchant'
  if (state.canOpenWarehouseConsole) return 'warehouse'
  return (state.pendingProviderOrganizationType.toLowerCase() || 'public') as AppNavigationArea
}

export const AppNavigationConfig = {
  /** The menu of an area: what leads this person somewhere, and what the provider's plan holds. */
  visibleItems(state: AuthState, area: AppNavigationArea, plan: NavigationPlan | null): AppNavigationItem[] {
    const isApplicant = ['merchant', 'workshop', 'warehouse'].includes(area) && !isDoorOpen(state, `/${area}`)
    // Who works for one office finds its pages first, before those of the administration as a whole.
    const isClerk = area === 'admin' && !state.can('manage_system')
    const menu = isClerk ? [...financeItems, ...supportItems, ...adminItems] : areas[area]
    const open = [...(isApplicant ? applicantItems : []), ...menu].filter(item => leadsThere(state, item))
    const own = open.filter(item => isInPlan(plan, item))
    // Stores find their subscription among their own items, workshops do not. Without a plan it is what they need most.
    const renewal = applicantItems
      .filter(({ id }) => id === 'provider.subscription' && area === 'workshop' && state.isWorkshopOwner)
      .map(item => ({ ...item, secondary: plan?.hasActiveUsableSubscription === true }))
    const others = [...renewal, ...consoles, ...sharedItems].filter(
      item => leadsThere(state, item) && !open.some(({ route }) => route === item.route),
    )
    return [...own, ...others]
  },

  isRouteSelected(location: string, itemRoute: string) {
    const path = pathOf(location)
    const place = parents.get(path) ?? path
    // Under the marketplace's address lie the cart, the orders and more, each with an item of its own.
    return place === itemRoute || (itemRoute !== '/marketplace' && place.startsWith(`${itemRoute}/`))
  },

  /** The entry that a page belongs to: the one whose address says most of the page's own. */
  selectedItem(items: readonly AppNavigationItem[], location: string) {
    const fitting = items.filter(({ route }) => AppNavigationConfig.isRouteSelected(location, route))
    return fitting.sort((one, other) => other.route.length - one.route.length)[0]
  },

  /** Whether the provider's plan holds the page at an address. One page can belong to different parts in two areas. */
  isRouteInPlan(plan: NavigationPlan | null, area: AppNavigationArea, location: string) {
    const item = AppNavigationConfig.selectedItem(areas[area], location)
    return !item || isInPlan(plan, item)
  },

  /** The area whose menu stands beside a page. */
  resolveShellArea(state: AuthState, route: string, requested: AppNavigationArea | null = null): AppNavigationArea {
    if (state.status !== 'authenticated') return 'public'
    const place = areaOf(pathOf(route))
    if (state.canAccessAdminConsole && place !== 'provider-onboarding') return 'admin'
    if (requested && requested !== 'public') return requested
    const isConsole = ['merchant', 'workshop', 'warehouse', 'driver', 'support'].includes(place)
    return isConsole ? (place as AppNavigationArea) : homeArea(state)
  },
}

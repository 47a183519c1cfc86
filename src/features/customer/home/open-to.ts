import { checkedAddress } from '@/core/routes/address'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'

/** What the server proposes is shown to those who may go there, and leads to pages of the app alone. */
export const openTo = <Item extends { route: string }>(items: readonly Item[], isCustomer: boolean) =>
  items.flatMap(item => {
    const route = checkedAddress(item.route)
    return route && (isCustomer || AppRouteResolver.isGuestAccessiblePath(route)) ? [{ ...item, route }] : []
  })

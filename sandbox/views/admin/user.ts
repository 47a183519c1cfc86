/*
 * Builds the office's rows for the people asked for, joining each with their orders, sessions and
 * organizations. Each organization is shown through adminStoreView, with the person's role in it
 * added.
 */
import { orders } from '../../records/orders/orders'
import type { Person } from '../../seed/people'
import { placeTexts } from '../../seed/places'
import { membershipsOf } from '../../seed/providers/organizations'
import { sessions } from '../../server/sessions'
import type { World } from '../../server/world'
import { adminStoreView } from './store'

export function adminUserViews(world: World, wanted: readonly Person[]) {
  const ordersBy = new Map<string, number>()
  // Orders are counted once for everyone, not searched again per person: orders of a, b and a give
  // a 2 and b 1. Anyone without orders gets 0 below.
  for (const { personId } of orders(world)) ordersBy.set(personId, (ordersBy.get(personId) ?? 0) + 1)

  return wanted.map(person => ({
    id: person.id,
    displayName: person.name,
    phone: person.phone,
    phoneNormalized: person.phone,
    email: person.email,
    status: person.status,
    locale: person.locale,
    roles: person.roles,
    role: person.roles[0]?.toUpperCase(),
    cityName: placeTexts(world, person.address).city,
    createdAt: person.createdAt,
    lastLogin: sessions(world).find(session => session.personId === person.id)?.createdAt ?? null,
    ordersCount: ordersBy.get(person.id) ?? 0,
    organizationLinks: membershipsOf(world, person.id).map(({ organization, member }) => {
      // The verification is taken out first, so the spread of store cannot carry it to other
      // members.
      const { latestVerification, ...store } = adminStoreView(world, organization)
      // The app lists each link with a verification as a request of this user, so only the owner's has one.
      return { ...store, memberRole: member.memberRole, ...(member.role === 'owner' && { latestVerification }) }
    }),
  }))
}

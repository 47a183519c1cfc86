/*
 * Sends news about a booking to its customer or to the workshop's staff. Callers supply the event
 * and its wording; category and audience are added here. For the workshop, `staffFor` first picks
 * the members to be told.
 */
import { personWithId } from '../../seed/people'
import { findOrganization } from '../../seed/providers/organizations'
import { Access } from '../../server/access'
import type { World } from '../../server/world'
import { type NotificationEvent, notify } from '../notifications'
import type { Appointment } from './appointment'

type News = Pick<NotificationEvent, 'eventKey' | 'title' | 'body' | 'data'>

export const tellCustomer = (world: World, booking: Appointment, news: News) =>
  notify(world, booking.customerId, { ...news, category: 'WORKSHOP', audience: 'CUSTOMER' })

/** The members who hold the right and see the booking's branch. */
export function staffFor(world: World, booking: Appointment, right: string) {
  const organization = findOrganization(world, booking.organizationId)
  // An unknown organisation gives an empty list, so nobody is told.
  return (organization?.members ?? []).filter(member => {
    const person = personWithId(world, member.personId)
    // Stays undefined when the member's person is not found, and such a member is then left out.
    const access = person && organization && new Access(person, organization, member)
    return member.status === 'ACTIVE' && access?.may(right) && access.sees(booking.branchId)
  })
}

export const tellWorkshop = (world: World, booking: Appointment, right: string, news: News) =>
  notify(world, staffFor(world, booking, right), { ...news, category: 'WORKSHOP', audience: 'WORKSHOP' })

/*
 * Keeps each world's support tickets and complaints in one list and sends the notices about them.
 * Opening puts a ticket at the front, answering adds a message and derives the status from who
 * wrote it, and a status can also be set directly. One helper addresses the notices, either to the
 * support staff or to the asker. Tickets are changed in place, so callers hand in the stored
 * object, as `ticketWithId` finds it.
 */
import { crowdId } from '../seed/customers/crowd'
import { seedTickets } from '../seed/messages/tickets'
import type { Person } from '../seed/people'
import { addLongList, longListLength } from '../server/long-lists'
import { refuse } from '../server/reply'
import { nextId, perWorld, type World } from '../server/world'
import { notify } from './notifications'
import { staffWith } from './users'

export const ticketStatuses = ['OPEN', 'IN_PROGRESS', 'WAITING_CUSTOMER', 'RESOLVED', 'CLOSED'] as const

/** What somebody asks of the support desk. A complaint is one too, with lists of its own. */
export interface Ticket {
  id: number
  kind: 'TICKET' | 'COMPLAINT'
  personId: string
  organizationId: number | null
  orderId: number | null
  category: string
  /** A complaint's severity. */
  priority: string
  subject: string
  status: (typeof ticketStatuses)[number]
  /** The oldest first; the first is the description. */
  messages: { id: number; type: 'CUSTOMER' | 'SUPPORT'; personId: string; body: string; at: string }[]
  createdAt: string
}

/** The newest first. */
export const tickets = perWorld((world): Ticket[] => seedTickets(world))

export const ticketNumber = ({ kind, id }: Ticket) => `${kind === 'TICKET' ? 'TK' : 'CP'}-${id}`
export const isTicketOpen = ({ status }: Ticket) => status !== 'RESOLVED' && status !== 'CLOSED'

export const ticketWithId = (world: World, id: unknown) =>
  tickets(world).find(one => String(one.id) === String(id)) ?? refuse(404, 'TICKET_NOT_FOUND', 'التذكرة غير موجودة')

type NewTicket = Pick<Ticket, 'subject'> & { description: string } & Partial<
    Pick<Ticket, 'kind' | 'organizationId' | 'orderId' | 'category' | 'priority'>
  >

/** Whoever asks again about an order whose ticket is still open is led to that ticket. */
export function openTicket(world: World, by: Person, { description, kind = 'TICKET', ...own }: NewTicket) {
  const known = tickets(world).find(one => one.orderId === own.orderId && one.kind === kind && isTicketOpen(one))
  // A null `orderId` also matches tickets about no order, so an order is required here. The known
  // ticket comes back as it is: no message is added and nobody is notified.
  if (own.orderId && known?.personId === by.id) return known
  const at = world.now().toISOString()
  // `own` is spread last to beat the defaults. A key that is present but undefined beats them too,
  // so leave it out instead.
  const ticket: Ticket = {
    id: nextId(world),
    kind,
    personId: by.id,
    organizationId: null,
    orderId: null,
    category: 'GENERAL',
    priority: 'NORMAL',
    status: 'OPEN',
    messages: [{ id: nextId(world), type: 'CUSTOMER', personId: by.id, body: description, at }],
    createdAt: at,
    ...own,
  }
  tickets(world).unshift(ticket)
  tell(world, ticket, 'desk', kind === 'TICKET' ? 'تذكرة دعم جديدة' : 'شكوى جديدة', ticket.subject)
  return ticket
}

/** Who opened the ticket writes as its customer, anybody else as support. */
export function answerTicket(world: World, ticket: Ticket, by: Person, body: string) {
  if (ticket.status === 'CLOSED') refuse(409, 'TICKET_CLOSED', 'التذكرة مغلقة. افتح تذكرة جديدة.')
  const type = by.id === ticket.personId ? 'CUSTOMER' : 'SUPPORT'
  ticket.messages.push({ id: nextId(world), type, personId: by.id, body, at: world.now().toISOString() })
  // Only CLOSED stops an answer. A customer who answers a RESOLVED ticket makes it OPEN again.
  ticket.status = type === 'SUPPORT' ? 'WAITING_CUSTOMER' : 'OPEN'
  tell(world, ticket, type === 'SUPPORT' ? 'asker' : 'desk', `رد جديد على ${ticketNumber(ticket)}`, body)
}

export function setTicketStatus(world: World, ticket: Ticket, status: Ticket['status']) {
  ticket.status = status
  // The new status decides: reopening a ticket is silent, ending it tells the asker.
  if (!isTicketOpen(ticket)) tell(world, ticket, 'asker', `انتهت معالجة ${ticketNumber(ticket)}`, ticket.subject)
}

function tell(world: World, ticket: Ticket, whom: 'desk' | 'asker', title: string, body: string) {
  notify(world, whom === 'desk' ? staffWith(world, 'manage_support') : ticket.personId, {
    category: 'SUPPORT',
    eventKey: `SUPPORT_${ticket.kind}_UPDATED`,
    title,
    body,
    data: { ticket_id: ticket.id },
  })
}

addLongList(world => {
  for (const kind of ['TICKET', 'COMPLAINT']) {
    // `filter` makes a list of its own, so the copies pushed below never become samples. Each kind
    // needs at least one seeded ticket, or `like` is undefined and the loop throws.
    const samples = tickets(world).filter(one => one.kind === kind)
    for (let n = 0; n < longListLength; n++) {
      const like = samples[n % samples.length] as Ticket
      const personId = crowdId(n)
      const messages = like.messages.map(one => (one.type === 'CUSTOMER' ? { ...one, personId } : one))
      // Without an order, a copy can't be the open ticket that `openTicket` finds for one.
      tickets(world).push({ ...like, id: nextId(world), personId, orderId: null, messages })
    }
  }
})

import type { Context, Hono } from 'hono'
import { answerTicket, openTicket, type Ticket, ticketNumber, tickets, ticketWithId } from '../../../records/tickets'
import { findOrganization } from '../../../seed/providers/organizations'
import { inOffice } from '../../../server/access'
import { readBody, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'

const deskRights = {
  TICKET: ['support.tickets.manage', 'manage_support'],
  COMPLAINT: ['manage_complaints', 'manage_support'],
}

export function ticketRoutes(app: Hono, world: World) {
  function row(ticket: Ticket) {
    const { id, kind, subject, status, priority, category, organizationId, createdAt } = ticket
    const common = { id, subject, status, createdAt }
    if (kind === 'COMPLAINT') return { ...common, complaintNumber: ticketNumber(ticket), severity: priority }
    const displayName = organizationId && findOrganization(world, organizationId)?.name
    const organization = displayName ? { displayName } : null
    return { ...common, ticketNumber: ticketNumber(ticket), priority, category, organization }
  }

  for (const kind of ['TICKET', 'COMPLAINT'] as const) {
    const base = kind === 'TICKET' ? '/support/tickets' : '/support/complaints'
    const all = () => tickets(world).filter(one => one.kind === kind)

    app.get(`${base}/my`, c => {
      const { person } = signedIn(world, c)
      const own = all().filter(one => one.personId === person.id)
      return reply(c, own.map(row))
    })

    app.get(`${base}/manage`, c => {
      inOffice(world, c, ...deskRights[kind])
      return reply(c, all().map(row))
    })

    app.post(base, async c => {
      const { person } = signedIn(world, c)
      const sent = await readBody(c, { subject: 'اكتب العنوان', description: 'اكتب الوصف' })
      const { subject, description } = sent
      const priority = textOf(sent.priority ?? sent.severity) || 'NORMAL'
      return reply(c, row(openTicket(world, person, { kind, subject, description, priority })), 201)
    })
  }

  function reached(c: Context) {
    const { person } = signedIn(world, c)
    const ticket = ticketWithId(world, c.req.param('id'))
    if (ticket.personId !== person.id) inOffice(world, c, ...deskRights[ticket.kind])
    return { person, ticket }
  }

  app.get('/support/tickets/:id', c => {
    const { ticket } = reached(c)
    const messages = ticket.messages.map(({ id, type, body, at }) => ({ id, messageType: type, body, createdAt: at }))
    return reply(c, { ...row(ticket), messages })
  })

  app.post('/support/tickets/:id/messages', async c => {
    const { person, ticket } = reached(c)
    answerTicket(world, ticket, person, (await readBody(c, { body: 'اكتب الرسالة' })).body)
    return reply(c, {}, 201)
  })
}

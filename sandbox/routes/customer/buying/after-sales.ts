import type { Context, Hono } from 'hono'
import { type Dispute, isOverdue, type ReturnRequest } from '../../../records/after-sales/cases'
import {
  closeDispute,
  escalateDispute,
  isEnded,
  openDispute,
  reopenDispute,
  writeInDispute,
} from '../../../records/after-sales/disputes'
import { escalateReturn, openReturn } from '../../../records/after-sales/returns'
import { asCustomer } from '../../../records/orders/order-steps'
import { disputes, findIn, returns } from '../../../records/orders/orders'
import { isTicketOpen, tickets } from '../../../records/tickets'
import { rewardsOf } from '../../../seed/customers/accounts'
import { readBody, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'
import { disputeOptionsView, disputeView, returnOptionsView, returnView } from '../../../views/trade/after-sales'
import { ownOrder } from './orders'

export function afterSalesRoutes(app: Hono, world: World) {
  function own<One extends ReturnRequest | Dispute>(c: Context, cases: readonly One[]) {
    const { person } = signedIn(world, c)
    return cases.filter(one => one.order.personId === person.id)
  }
  const ownReturn = (c: Context) => findIn(own(c, returns(world)), c.req.param('id'))
  const ownDispute = (c: Context) => findIn(own(c, disputes(world)), c.req.param('id'))

  app.get('/orders/:id/return-options', c => reply(c, returnOptionsView(world, ownOrder(world, c))))
  app.get('/me/returns', c =>
    reply(
      c,
      own(c, returns(world)).map(one => returnView(world, one)),
    ),
  )
  app.get('/me/returns/:id', c => reply(c, returnView(world, ownReturn(c))))

  app.post('/orders/:id/return-request', async c => {
    const order = ownOrder(world, c)
    return reply(c, returnView(world, openReturn(world, order, await readBody(c), asCustomer(order))), 201)
  })

  app.post('/me/returns/:id/escalate', async c => {
    const request = ownReturn(c)
    const { reason } = await readBody(c, { reason: 'اكتب سبب التصعيد' })
    escalateReturn(world, request, asCustomer(request.order, reason))
    return reply(c, returnView(world, request))
  })

  app.get('/orders/:id/dispute-options', c => reply(c, disputeOptionsView(world, ownOrder(world, c))))
  app.get('/me/disputes', c =>
    reply(
      c,
      own(c, disputes(world)).map(one => disputeView(world, one)),
    ),
  )
  app.get('/me/disputes/:id', c => reply(c, disputeView(world, ownDispute(c))))

  app.post('/orders/:id/dispute-request', async c => {
    const order = ownOrder(world, c)
    return reply(c, disputeView(world, openDispute(world, order, await readBody(c), asCustomer(order))), 201)
  })

  app.post('/me/disputes/:id/:step{messages|escalate|reopen|close}', async c => {
    const dispute = ownDispute(c)
    const sent = await readBody(c)
    const act = asCustomer(dispute.order, textOf(sent.reason) || textOf(sent.note))
    const step = c.req.param('step')
    if (step === 'messages') writeInDispute(world, dispute, sent, act)
    else if (step === 'escalate') escalateDispute(world, dispute, act, sent.attachments)
    else if (step === 'reopen') reopenDispute(world, dispute, act)
    else closeDispute(world, dispute, act)
    return reply(c, disputeView(world, dispute))
  })

  app.get('/me/after-sales/summary', c => {
    const { person } = signedIn(world, c)
    const counts = (active: (ReturnRequest | Dispute)[]) => ({
      active: active.length,
      overdue: active.filter(one => isOverdue(world, one)).length,
    })
    const ownTickets = tickets(world).filter(one => one.personId === person.id && one.kind === 'TICKET')
    return reply(c, {
      returns: counts(own(c, returns(world)).filter(one => !['REFUNDED', 'REJECTED'].includes(one.status))),
      disputes: counts(own(c, disputes(world)).filter(one => !isEnded(one))),
      support: { open: ownTickets.filter(isTicketOpen).length },
      rewards: { points: rewardsOf(world, person.id).points },
    })
  })
}

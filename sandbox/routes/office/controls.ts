import { conversationWithId, sendMessage } from '../../records/conversations'
import { type NotificationEvent, notify } from '../../records/notifications'
import { foundOrganization } from '../../records/organizations/profile'
import { endSubscription, isRunning } from '../../records/organizations/subscriptions'
import { decideVerification, submitVerification } from '../../records/organizations/verifications'
import { setTicketStatus, ticketStatuses, ticketWithId } from '../../records/tickets'
import { cast } from '../../seed/people'
import { findOrganization } from '../../seed/providers/organizations'
import { subscriptions } from '../../seed/providers/subscriptions'
import { refuse, textOf } from '../../server/reply'
import { addControls, personCalled } from '../control'

// What happens in a market though no page does it.
addControls({
  /** { ticket: { id, to: 'CLOSED' } }: the desk gives a ticket or a complaint this status. */
  ticket: (world, { id, to }) => {
    const status = ticketStatuses.find(one => one === to) ?? refuse(400, 'NO_SUCH_STATUS', `No ticket is ever ${to}`)
    setTicketStatus(world, ticketWithId(world, id), status)
  },

  /** { notify: { phone, title, body?, category?, eventKey?, data? } }: a notification arrives. */
  notify: (world, { phone, ...sent }) => {
    const person = personCalled(world, phone)
    const usual: NotificationEvent = { category: 'SYSTEM', eventKey: 'SYSTEM_NOTICE', title: 'إشعار', body: '' }
    notify(world, person, { ...usual, ...sent })
  },

  /** { chatMessage: { id, text, from?: 'CUSTOMER' } }: the provider, or the customer, writes in a conversation. */
  chatMessage: (world, { id, text, from }) => {
    const conversation = conversationWithId(world, id, () => true)
    const side = from === 'CUSTOMER' ? 'CUSTOMER' : 'MERCHANT'
    const owner = findOrganization(world, conversation.organizationId)?.members[0]
    const personId = side === 'CUSTOMER' ? conversation.customerId : (owner?.personId ?? '')
    return sendMessage(world, conversation, { side, personId, text: textOf(text) }).id
  },

  /** { warehouse: { phone, name } }: this person owns an approved warehouse from now on. Gives its id. */
  warehouse: (world, { phone, name }) => {
    const owner = personCalled(world, phone)
    const warehouse = foundOrganization(world, owner, { organizationType: 'WAREHOUSE', displayName: name })
    const admin = personCalled(world, cast.admin[0])
    decideVerification(world, submitVerification(world, warehouse, owner), 'APPROVED', admin, '')
    return warehouse.id
  },

  /** { endSubscription: { organizationId } }: the plan runs out now. */
  endSubscription: (world, { organizationId }) => {
    for (const row of subscriptions(world))
      if (row.organizationId === Number(organizationId) && isRunning(world, row)) endSubscription(world, row)
  },
})

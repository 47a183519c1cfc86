/*
 * Checks, for five repositories that post messages, that two tries under one stamp leave one
 * message, while the same words under a new stamp add another. Each row gives a conversation, the
 * role that signs in and the call that writes. The first answer is made to get lost, and the count
 * read back from the conversation decides, not what the tries return.
 */
import { expect, test } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import { AfterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { CustomerChatRepository } from '@/data/chat/chat-repository'
import { MerchantChatsRepository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { testMarket } from '@/data/sandbox.fixture'
import { SupportRepository } from '@/data/support/support-repository'
import { WorkshopExtendedRepository } from '@/data/workshop/sections/extended-repository'
import { newMessageStamp } from './message-stamp'

type Send = (api: ApiClient, text: string, stamp: string) => Promise<unknown>

test.each<[path: string, who: 'customer' | 'merchantOwner' | 'workshopOwner' | 'support', send: Send]>([
  [
    '/me/chats/404',
    'customer',
    (api, text, stamp) => new CustomerChatRepository(api).addMessage({ conversationId: '404', text, stamp }),
  ],
  [
    '/merchant/support-tickets/404',
    'merchantOwner',
    (api, message, stamp) => new MerchantChatsRepository(api).addMerchantTicketMessage('404', { message }, stamp),
  ],
  [
    '/workshop/chats/409',
    'workshopOwner',
    (api, text, stamp) => new WorkshopExtendedRepository(api).sendChatMessage('409', text, [], stamp),
  ],
  [
    '/me/disputes/DSP-16',
    'customer',
    (api, text, stamp) => new AfterSalesRepository(api).addDisputeMessage('DSP-16', text, [], stamp),
  ],
  [
    '/support/tickets/620',
    'support',
    (api, text, stamp) => new SupportRepository(api).addTicketMessage('620', text, stamp),
  ],
])('%s: a second try goes once, and the same words later are a new message', async (path, who, send) => {
  const market = testMarket()
  const { api, call } = await market.signIn(who)
  // Turns a failed try into a word instead of throwing, so the test can go on to its second try
  // after a lost answer.
  const say = (stamp: string) =>
    api.once(() => send(api, 'نعم', stamp)).catch(error => (error.unknownOutcome ? 'unanswered' : 'refused'))
  // Looks through all values of a message, so the count does not depend on what an endpoint calls
  // its text field.
  const timesSaid = async () =>
    ((await call('GET', path)).data.messages as object[]).filter(one => Object.values(one).includes('نعم')).length
  // Later counts are relative to this one, so the words may already stand in the conversation.
  const before = await timesSaid()

  const stamp = newMessageStamp()
  await market.control({ failAfterWrite: { path: `${path}/messages` } })
  expect(await say(stamp)).toBe('unanswered')
  await say(stamp)
  expect(await timesSaid()).toBe(before + 1)
  // A new stamp is higher than the last even within the same millisecond, so this cannot pass for
  // a third try.
  await say(newMessageStamp())
  expect(await timesSaid()).toBe(before + 2)
})

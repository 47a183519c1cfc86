import { expect, test } from 'vitest'
import type { ApiClient } from '@/core/http/api-client'
import { AfterSalesRepository } from '@/data/after-sales/after-sales-repository'
import { CustomerChatRepository } from '@/data/chat/chat-repository'
import { MerchantChatsRepository } from '@/data/merchant/support-tickets/merchant-chats-repository'
import { testMarket } from '@/data/sandbox.fixture'
import { SupportRepository } from '@/data/support/support-repository'
import { WorkshopExtendedRepository } from '@/data/workshop/sections/extended-repository'
import { forgetMessageStamp, withMessageStamp } from './message-stamp'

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
  const say = (text: string) =>
    api.once(() => withMessageStamp(path, { text, files: [] }, stamp => send(api, text, stamp)))
  async function sayUnanswered(text: string) {
    await market.control({ failAfterWrite: { path: `${path}/messages` } })
    await expect(say(text)).rejects.toThrow()
  }
  const timesSaid = async (text: string) =>
    ((await call('GET', path)).data.messages as object[]).filter(one => Object.values(one).includes(text)).length

  await sayUnanswered('أ')
  await say('أ')
  expect(await timesSaid('أ')).toBe(1)

  await sayUnanswered('ب')
  await say('غيرها')
  await say('ب')
  expect(await timesSaid('ب')).toBe(2)

  await sayUnanswered('ج')
  forgetMessageStamp(path)
  await say('ج')
  expect(await timesSaid('ج')).toBe(2)
})

import type { Hono } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { addLargeStock } from '../seed/catalog/products'
import { personWithPhone } from '../seed/people'
import { callDesk } from '../server/calls'
import { publish } from '../server/live'
import { makeListsLong } from '../server/long-lists'
import { isRecord, readBody, refuse, reply, textOf } from '../server/reply'
import { endSessions, expireAccessTokens } from '../server/sessions'
import type { World } from '../server/world'

type Order = (world: World, wish: Record<string, unknown>) => unknown

/** What a test may order. One call may hold several, by name. */
const orders: Record<string, Order> = {
  /** { slow: { ms: 800 } }: every call takes so much longer; 0 ends it. */
  slow: (world, { ms }) => {
    callDesk(world).slow = Number(ms)
  },
  /** { fail: { path: '/cart/*', status: 503, body?, method?, times? } }: the next calls fail and change nothing. */
  fail: (world, { path, method, times = 1, status = 500, body = { message: 'Ordered by a test' } }) => {
    callDesk(world).failures.push({
      ...matcher(path, method, times),
      status: Number(status) as ContentfulStatusCode,
      body,
    })
  },
  /** { failAfterWrite: { path: '/orders/*', status?: 502, method?, times? } }: carried out, but answered with an error. */
  failAfterWrite: (world, { path, method, times = 1, status = 502 }) => {
    callDesk(world).lateFailures.push({
      ...matcher(path, method, times),
      status: Number(status) as ContentfulStatusCode,
      body: { message: 'Ordered by a test' },
    })
  },
  /** { loseReply: { path: '/orders', method?, times? } }: the next write is carried out, but its reply is lost. */
  loseReply: (world, { path, method, times = 1 }) => {
    callDesk(world).losses.push(matcher(path, method, times))
  },
  /** { expireAccessTokens: {} }: every access token that is out there has run out. */
  expireAccessTokens,
  /** { endSession: { phone } }: the person is signed out everywhere. */
  endSession: (world, { phone }) => {
    const { id } = personCalled(world, phone)
    endSessions(world, session => session.personId === id, 'ENDED_BY_SANDBOX')
  },
  /** { publish: { phone or conversationId, event, data? } }: sends a live event. */
  publish: (world, { phone, conversationId, event, data }) => {
    const to = conversationId ? { conversationId: textOf(conversationId) } : { personId: personCalled(world, phone).id }
    return publish(world, to, textOf(event), data)
  },
  /** { largeMarket: {} }: 1,200 more listings. */
  largeMarket: addLargeStock,
  /** { longLists: {} }: every console's lists get 2,000 more rows. */
  longLists: makeListsLong,
}

/** A resource adds what can be ordered of it, beside its routes. */
export const addControls = (more: Record<string, Order>) => Object.assign(orders, more)

export function controlRoutes(app: Hono, world: World) {
  // Tests and the app's own pages may steer the sandbox; any other site that is open in the browser may not.
  app.use('/sandbox/*', (c, next) => {
    const origin = c.req.header('origin')
    if (origin && origin !== new URL(c.req.url).origin) refuse(403, 'FOREIGN_ORIGIN', 'Not from this origin')
    return next()
  })

  app.post('/sandbox/control', async c => {
    const wishes = Object.entries<unknown>(await readBody(c))
    const unknown = wishes.find(([name, wish]) => !Object.hasOwn(orders, name) || !isRecord(wish))
    if (unknown) refuse(400, 'UNKNOWN_ORDER', `${unknown[0]} is not an order, or not an object`)
    const results = wishes.map(([name, wish]) => [name, orders[name]?.(world, wish as Record<string, unknown>) ?? true])
    return reply(c, Object.fromEntries(results))
  })

  app.get('/sandbox/log', c => reply(c, callDesk(world).log))
}

const matcher = (path: unknown, method: unknown, times: unknown) => {
  if (!textOf(path)) refuse(400, 'PATH_REQUIRED', 'Which path? "*" stands for any text')
  return { path: textOf(path), method: textOf(method) || undefined, times: Number(times) }
}

export const personCalled = (world: World, phone: unknown) =>
  personWithPhone(world, textOf(phone)) ?? refuse(400, 'NO_SUCH_PERSON', `Nobody here has the number ${phone}`)

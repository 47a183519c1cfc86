import { createHash } from 'node:crypto'
import type { Context, MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { readAccessToken } from './sessions'
import { perWorld, type World } from './world'

export const base = '/api/v1'

export interface LoggedCall {
  method: string
  path: string
  query: Record<string, string>
  status: number
  /** No route of the sandbox answers this call. */
  unknown?: true
  /** Carried out, but its reply never arrived. */
  lost?: true
}

interface Matcher {
  /** As in "/orders/*": a star stands for any text. */
  path: string
  method?: string
  /** How many calls it still waits for. */
  times: number
}
export interface Failure extends Matcher {
  status: ContentfulStatusCode
  body: unknown
}

/** What a test has ordered for this world, and what has been called in it. */
export const callDesk = perWorld(() => ({
  log: [] as LoggedCall[],
  slow: 0,
  failures: [] as Failure[],
  /** Answered in place of the true reply, after the write was carried out. */
  lateFailures: [] as Failure[],
  losses: [] as Matcher[],
}))

/** Breaks the connection: the caller never learns how the call ended. */
export class ConnectionLost extends Error {}

/**
 * Takes a reply's body out whole, so that it can be sent more than once. `clone` is not for that: Node 20 and 22 throw
 * away the body of a cloned reply as soon as a middleware has wrapped it anew.
 */
async function readWhole(reply: Response) {
  const { status, headers } = reply
  const body = reply.body && Buffer.from(await reply.arrayBuffer())
  return { body, send: () => new Response(body, { status, headers }) }
}

/** A caller who has this very reply already is told so, and gets no other. */
async function tagReply(c: Context) {
  if (c.req.method !== 'GET' || !c.res.ok) return
  const { body, send } = await readWhole(c.res)
  const digest = createHash('sha1').update(body ?? '')
  const tag = `"${digest.digest('hex')}"`
  c.res = c.req.header('if-none-match')?.includes(tag) ? new Response(null, { status: 304 }) : send()
  c.res.headers.set('ETag', tag)
}

/** Every call of a world passes here: it is noted, and delayed, refused or cut off where that was ordered. */
export function watchCalls(world: World): MiddlewareHandler {
  return async (c, next) => {
    const desk = callDesk(world)
    const { method } = c.req
    const path = c.req.path.slice(base.length)
    const call: LoggedCall = { method, path, query: c.req.query(), status: 0 }
    desk.log.push(call)
    if (desk.slow) await new Promise(done => setTimeout(done, desk.slow))

    const failure = takeMatch(desk.failures, method, path)
    if (failure) {
      call.status = failure.status
      return c.json(failure.body, failure.status)
    }
    await next()
    // A tag costs about half as much as the call, and who keeps no reply has no use for it.
    if (c.req.header('cache-control') !== 'no-store') await tagReply(c)
    call.status = c.res.status
    if (call.status === 501) call.unknown = true
    if (method !== 'GET' && takeMatch(desk.losses, method, path)) {
      call.lost = true
      throw new ConnectionLost('The reply was lost')
    }
    const late = method !== 'GET' && takeMatch(desk.lateFailures, method, path)
    if (late) {
      call.lost = true
      c.res = c.json(late.body, late.status)
    }
  }
}

function takeMatch<T extends Matcher>(rules: T[], method: string, path: string) {
  const rule = rules.find(one => (!one.method || one.method === method) && matches(one.path, path))
  if (rule) {
    rule.times -= 1
    if (rule.times <= 0) rules.splice(rules.indexOf(rule), 1)
  }
  return rule
}

function matches(pattern: string, path: string) {
  const parts = pattern.split('*').map(part => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
  return new RegExp(`^${parts.join('.*')}$`).test(path)
}

export const answerUnknown = (c: Context) =>
  c.json({ errorCode: 'NOT_IN_SANDBOX', message: `${c.req.method} ${c.req.path} is not in the sandbox yet` }, 501)

const firstAnswers = perWorld(() => new Map<string, Promise<(() => Response) | undefined>>())

/** A write that is repeated with its idempotency key is not carried out again: it gets the first answer. */
export function rememberWrites(world: World): MiddlewareHandler {
  return async (c, next) => {
    const sent = c.req.header('idempotency-key')
    if (!sent || c.req.method === 'GET') return next()
    const key = [callerId(world, c), c.req.method, c.req.path, sent].join(' ')
    const answers = firstAnswers(world)
    for (let first = answers.get(key); first; first = answers.get(key)) {
      const send = await first
      if (send) return send()
    }
    let settle = (_send?: () => Response) => {}
    const outcome = new Promise<(() => Response) | undefined>(done => {
      settle = done
    })
    answers.set(key, outcome)
    await next()
    if (c.res.ok) {
      const { send } = await readWhole(c.res)
      c.res = send()
      return settle(send)
    }
    answers.delete(key)
    settle()
  }
}

/** Lets a person's keys be used anew, once what they made has ended. */
export function forgetWrite(world: World, personId: string, isMeant: (key: string) => boolean) {
  const answers = firstAnswers(world)
  for (const key of answers.keys()) if (key.startsWith(`${personId} `) && isMeant(key)) answers.delete(key)
}

function callerId(world: World, c: Context) {
  try {
    return readAccessToken(world, c.req.header('authorization')?.slice(7) ?? '').person.id
  } catch {
    return 'nobody'
  }
}

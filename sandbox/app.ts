import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { cors } from 'hono/cors'
import { auditWrites } from './records/audit/audit'
import { seedTradeBeforeWrites } from './records/trade'
import { resources } from './routes'
import { controlRoutes } from './routes/control'
import { pictureRoutes } from './routes/shared/pictures'
import { answerUnknown, base, ConnectionLost, rememberWrites, watchCalls } from './server/calls'
import { answerLive, type LiveConnection } from './server/live-connection'
import { Refusal } from './server/reply'
import type { World } from './server/world'

export interface Sandbox {
  fetch(request: Request): Response | Promise<Response>
  /** As `fetch`, and a path alone is enough: `request('/api/v1/me')`. */
  request(input: string | URL | Request, init?: RequestInit): Response | Promise<Response>
  /** Opens the live channel. The sandbox sends its frames through `send` and ends the connection with `close`. */
  connect(send: (frame: string) => void, close: () => void, worldName: string): LiveConnection
}

/**
 * A stand-in for the server, in memory. Callers live in the market that their cookie `sandbox-world` names; each is
 * made afresh when first entered, so that what happens in one is never seen in another.
 */
export function createSandbox({ now = () => new Date() }: { now?: () => Date } = {}): Sandbox {
  const worlds = new Map<string, { world: World; app: Hono }>()

  function enter(name: string) {
    const known = worlds.get(name)
    if (known) return known
    const world = { name, now }
    const made = { world, app: buildApp(world) }
    worlds.set(name, made)
    return made
  }

  const fetch = (request: Request) => enter(worldNameIn(request.headers.get('cookie'))).app.fetch(request)
  return {
    fetch,
    request: (input, init) =>
      fetch(new Request(typeof input === 'string' ? new URL(input, 'http://sandbox.test') : input, init)),
    connect: (send, close, worldName) => answerLive(enter(worldName).world, send, close),
  }
}

export const worldNameIn = (cookies: string | null | undefined) =>
  /(?:^|;\s*)sandbox-world=([^;]+)/.exec(cookies ?? '')?.[1] ?? 'main'

function buildApp(world: World) {
  const app = new Hono().basePath(base)
  app.use(compress(), cors({ origin: origin => origin, credentials: true, exposeHeaders: ['Content-Disposition'] }))
  pictureRoutes(app)
  app.use(seedTradeBeforeWrites(world))
  controlRoutes(app, world)
  app.use(watchCalls(world), rememberWrites(world), auditWrites(world))
  for (const addRoutes of resources) addRoutes(app, world)

  app.notFound(answerUnknown)
  app.onError((error, c) => {
    if (error instanceof Refusal) {
      const { status, errorCode, message, errors } = error
      return c.json({ errorCode, message, errors }, status)
    }
    if (error instanceof ConnectionLost) throw error
    console.error(error)
    return c.json({ errorCode: 'INTERNAL_ERROR', message: 'حدث خطأ في الخادم' }, 500)
  })
  return app
}

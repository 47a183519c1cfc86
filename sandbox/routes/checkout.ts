import type { Hono } from 'hono'
import type { World } from '../server/world'

export function checkoutRoutes(_app: Hono, _world: World) {}

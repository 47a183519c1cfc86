import type { Hono } from 'hono'
import type { World } from '../server/world'

export function cartRoutes(_app: Hono, _world: World) {}

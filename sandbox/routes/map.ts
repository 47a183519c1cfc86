/*
 * A route function with an empty body: it adds no paths.
 */
import type { Hono } from 'hono'
import type { World } from '../server/world'

export function mapRoutes(_app: Hono, _world: World) {}

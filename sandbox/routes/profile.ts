/*
 * Registers no routes: the function body is empty and both arguments go unused.
 */
import type { Hono } from 'hono'
import type { World } from '../server/world'

export function profileRoutes(_app: Hono, _world: World) {}

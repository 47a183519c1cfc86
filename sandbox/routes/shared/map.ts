import type { Hono } from 'hono'
import { drawTile } from '../../map/tile'
import { refuse } from '../../server/reply'
import type { World } from '../../server/world'

/** The squares of the map, as map services number them: 2^zoom columns from the date line and as many rows. */
export function mapRoutes(app: Hono, world: World) {
  app.get('/map/tiles/:zoom/:column/:row', c => {
    const [zoom = 0, column = 0, row = 0] = ['zoom', 'column', 'row'].map(name => Number(c.req.param(name)))
    const isInside = (index: number) => Number.isInteger(index) && index >= 0 && index < 2 ** zoom
    if (!Number.isInteger(zoom) || zoom < 0 || zoom > 20 || !isInside(column) || !isInside(row))
      refuse(404, 'TILE_NOT_FOUND', 'لا توجد خريطة لهذا المكان')
    const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' }
    return c.body(drawTile(world, zoom, column, row), 200, headers)
  })
}

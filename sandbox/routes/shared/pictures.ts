import type { Hono } from 'hono'
import { drawPicture } from '../../pictures/scene'
import { refuse } from '../../server/reply'

/** Pictures of parts, drawn on request: "brake-pads-front-2.svg" is a drawing, a view of it and a brand's colour. */
export function pictureRoutes(app: Hono) {
  app.get('/media/:file', c => {
    const [, name = '', view = '', tint] = /^(.+)-([a-z]+)-(\d)\.svg$/.exec(c.req.param('file')) ?? []
    const picture = drawPicture(name, view, Number(tint))
    if (!picture) refuse(404, 'PICTURE_NOT_FOUND', 'الصورة غير موجودة')
    return c.body(picture, 200, { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' })
  })
}

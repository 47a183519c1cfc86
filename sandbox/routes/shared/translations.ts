import type { Hono } from 'hono'
import { translations } from '../../records/translations'
import { reply } from '../../server/reply'
import type { World } from '../../server/world'

export function translationRoutes(app: Hono, world: World) {
  app.get('/system/translations/catalog', c => {
    const locale = c.req.query('locale') === 'en' ? 'en' : 'ar'
    const published = translations(world).filter(row => row.locale === locale && row.status === 'PUBLISHED')
    return reply(c, { locale, translations: Object.fromEntries(published.map(row => [row.key, row.value])) })
  })
}

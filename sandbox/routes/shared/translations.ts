import type { Hono } from 'hono'
import { reply } from '../../server/reply'
import { perWorld, type World } from '../../server/world'

/** The texts that the administration has reworded; every other text is the app's own. */
export const translations = perWorld(
  (): Record<'ar' | 'en', Record<string, string>> => ({
    ar: {
      'app.name': 'برنتوفا',
      'common.loading': 'جاري التحميل...',
      'common.retry': 'إعادة المحاولة',
      'common.empty': 'لا توجد بيانات حالياً',
    },
    en: { 'app.name': 'Brintova', 'common.loading': 'Loading...', 'common.retry': 'Retry' },
  }),
)

export function translationRoutes(app: Hono, world: World) {
  app.get('/system/translations/catalog', c => {
    const locale = c.req.query('locale') === 'en' ? 'en' : 'ar'
    return reply(c, { locale, translations: translations(world)[locale] })
  })
}

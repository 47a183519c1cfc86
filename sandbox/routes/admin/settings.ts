import type { Hono } from 'hono'
import { inOffice } from '../../server/access'
import { reply } from '../../server/reply'
import { perWorld, type World } from '../../server/world'

const settings = perWorld(() => [
  { key: 'platform.name', valueText: 'برنتوفا', description: 'اسم المنصة', isPublic: true },
  { key: 'subscriptions.reminder_days', valueText: '7', description: 'أيام التنبيه قبل الانتهاء', isPublic: false },
])

const featureFlags = perWorld(() => [
  { key: 'wallet', enabled: true, description: 'محفظة العميل' },
  { key: 'mobile_workshops', enabled: false, description: 'الورش المتنقلة' },
])

export function settingsAdminRoutes(app: Hono, world: World) {
  app.get('/admin/settings', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, settings(world))
  })

  app.get('/admin/feature-flags', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, featureFlags(world))
  })

  app.get('/admin/localization', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, { defaultLocale: 'ar', supportedLocales: ['ar', 'en'] })
  })
}

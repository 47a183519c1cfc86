/*
 * Holds platform settings and feature flags per world, and serves them to the office along with
 * languages and the translation catalogue. Settings and flags start from the seeded rows below and
 * live in maps by key, so saving an unknown key creates it. A save replaces the whole row. Setting
 * values arrive as text and take their type from the value they replace.
 */
import type { Hono } from 'hono'
import { saveTranslation, translations } from '../../records/translations'
import { inOffice } from '../../server/access'
import { invalid, readBody, reply, textOf } from '../../server/reply'
import { perWorld, type World } from '../../server/world'

const seededSettings: [key: string, value: unknown, description: string, isPublic: boolean][] = [
  ['platform.name', 'برنتوفا', 'اسم المنصة', true],
  ['subscriptions.reminder_days', 7, 'أيام التنبيه قبل الانتهاء', false],
  ['app.maintenance_mode', false, 'إيقاف التطبيق للصيانة', true],
  ['support.hours', { from: '08:00', to: '20:00', closedOn: ['FRIDAY'] }, 'ساعات عمل الدعم', true],
  ['invoices.footer', 'شكراً لتسوقكم من برنتوفا\nاحتفظ بالفاتورة للضمان', '', false],
]

/**
 * Saving under an existing key keeps its place in the listing; a new key goes to the end.
 */
const settings = perWorld(
  () =>
    new Map(seededSettings.map(([key, value, description, isPublic]) => [key, { key, value, description, isPublic }])),
)

const featureFlags = perWorld(
  () =>
    new Map(
      [
        { key: 'wallet', enabled: true, description: 'محفظة العميل' },
        { key: 'mobile_workshops', enabled: false, description: 'الورش المتنقلة' },
        { key: 'notifications.email.enabled', enabled: false, description: 'إرسال الرسائل المهمة عبر البريد.' },
      ].map(flag => [flag.key, flag]),
    ),
)

/** A setting that held a number, a truth value or a structure reads its new text as JSON, where that can be done. */
function valueFrom(text: string, before: unknown = ''): unknown {
  // With 7 before, "14" becomes the number 14, while "ten" does not parse and stays text; from
  // then on the setting counts as text. A new key has no former value, so its text is kept as
  // sent, even "true".
  try {
    return typeof before === 'string' ? text : JSON.parse(text)
  } catch {
    return text
  }
}

export function settingsAdminRoutes(app: Hono, world: World) {
  app.get('/admin/settings', c => {
    inOffice(world, c, 'manage_settings')
    const rows = [...settings(world).values()]
    // Structures get null for valueText, as String would turn them into "[object Object]". A null
    // value does too, since its typeof is also "object".
    return reply(
      c,
      rows.map(row => ({ ...row, valueText: typeof row.value === 'object' ? null : String(row.value) })),
    )
  })

  app.put('/admin/settings/:key', async c => {
    inOffice(world, c, 'manage_settings')
    const key = c.req.param('key')
    const { valueText, description, isPublic } = await readBody(c)
    if (typeof valueText !== 'string') invalid('أدخل قيمة الإعداد')
    // The old value must be read before the row is replaced, because it decides how the text is
    // parsed.
    const value = valueFrom(valueText, settings(world).get(key)?.value)
    // Nothing is carried over from the old row: a description has to be sent again, and the
    // setting is public just when isPublic is exactly true.
    settings(world).set(key, { key, value, description: textOf(description), isPublic: isPublic === true })
    return reply(c, { key })
  })

  app.get('/admin/feature-flags', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, [...featureFlags(world).values()])
  })

  app.put('/admin/feature-flags/:key', async c => {
    inOffice(world, c, 'manage_settings')
    const key = c.req.param('key')
    const { enabled, description } = await readBody(c)
    // The text "false" is refused here instead of being taken as a truthy value.
    if (typeof enabled !== 'boolean') invalid('حدد حالة الميزة')
    featureFlags(world).set(key, { key, enabled, description: textOf(description) })
    return reply(c, { key })
  })

  app.get('/admin/localization', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, { defaultLocale: 'ar', supportedLocales: ['ar', 'en'] })
  })

  app.get('/admin/i18n/catalog', c => {
    inOffice(world, c, 'manage_settings')
    return reply(c, translations(world))
  })

  app.put('/admin/i18n/catalog/:key', async c => {
    inOffice(world, c, 'manage_settings')
    const key = c.req.param('key')
    // The value is not among the required fields, so a translation may be saved before its text
    // exists.
    const { locale, namespace, status, value } = await readBody(c, {
      locale: 'حدد اللغة',
      namespace: 'حدد المساحة',
      status: 'حدد الحالة',
    })
    saveTranslation(world, { key, locale, namespace, status, value: textOf(value) })
    return reply(c, { key })
  })
}

/*
 * Keeps the tree of states, cities, districts and areas, together with delivery fees per city and
 * delivery zones. Writes check the right, read the body, resolve parent ids to existing places and
 * then change the world's lists. Deleting switches a row off and leaves it in place. Places and
 * zones share the same reading of names and flags, while fees and zones share the same check of
 * delivery terms. At load, a filler for long lists of areas is registered too.
 */
import type { Context, Hono } from 'hono'
import { addPlace, changePlace, deliveryZones, placeWithId, setDeliveryFee } from '../../records/places'
import { deliveryFees } from '../../seed/customers/addresses'
import { places } from '../../seed/places'
import { inOffice } from '../../server/access'
import { addLongList, longListLength } from '../../server/long-lists'
import { invalid, readBody, refuse, reply, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'

type Body = Record<string, unknown>

const base = '/locations/admin'

export function locationAdminRoutes(app: Hono, world: World) {
  const guard = (c: Context) => inOffice(world, c, 'manage_location')
  // The guard runs first, so the body is not read for a caller without the right.
  const sentPlace = (c: Context) => guard(c) && readBody(c, { nameAr: 'أدخل الاسم بالعربية' })
  const inPath = (c: Context, level: Parameters<typeof placeWithId>[1]) => placeWithId(world, level, c.req.param('id'))

  // Finance filters its payments by these two lists.
  app.get(`${base}/states`, c => {
    inOffice(world, c, 'view_admin_panel', 'manage_location')
    return reply(c, places(world).states)
  })
  app.get(`${base}/cities`, c => {
    inOffice(world, c, 'view_admin_panel', 'manage_location')
    // A city without a fee row is shown with null, which differs from a fee of zero.
    const feeOf = (cityId: number) => deliveryFees(world).find(fee => fee.cityId === cityId) ?? null
    const rows = places(world).cities.map(city => ({ ...city, deliveryFee: feeOf(city.id) }))
    return reply(c, rows)
  })

  app.post(`${base}/states`, async c => reply(c, addPlace(world, 'states', ownFields(await sentPlace(c))), 201))
  app.post(`${base}/cities`, async c => {
    const sent = await sentPlace(c)
    // The id stored is that of the place found, not the raw value from the body.
    const stateId = placeWithId(world, 'states', sent.stateId).id
    return reply(c, addPlace(world, 'cities', { ...ownFields(sent), stateId }), 201)
  })
  app.post(`${base}/cities/:id/districts`, async c => {
    const own = ownFields(await sentPlace(c))
    return reply(c, addPlace(world, 'districts', { ...own, cityId: inPath(c, 'cities').id }), 201)
  })
  app.post(`${base}/districts/:id/areas`, async c => {
    const own = ownFields(await sentPlace(c))
    return reply(c, addPlace(world, 'areas', { ...own, districtId: inPath(c, 'districts').id }), 201)
  })

  // Registers a change and a delete route per level, so all four levels follow the same rules.
  for (const level of ['states', 'cities', 'districts', 'areas'] as const) {
    app.patch(`${base}/${level}/:id`, async c => {
      const sent = await sentPlace(c)
      // False spreads to nothing, so the parent changes just for a city whose body carries
      // stateId. Districts and areas cannot be moved this way.
      const state = level === 'cities' &&
        'stateId' in sent && { stateId: placeWithId(world, 'states', sent.stateId).id }
      changePlace(world, level, inPath(c, level), { ...ownFields(sent), ...state })
      // Looked up again after the change, so the reply shows the place as it now stands.
      return reply(c, inPath(c, level))
    })
    app.delete(`${base}/${level}/:id`, c => {
      guard(c)
      changePlace(world, level, inPath(c, level), { isActive: false })
      return reply(c, inPath(c, level))
    })
  }

  app.put(`${base}/cities/:id/delivery-fee`, async c => {
    guard(c)
    const sent = await readBody(c)
    // Delivery counts as available unless exactly false is sent.
    const fee = { ...termsIn(sent), isDeliveryAvailable: sent.isDeliveryAvailable !== false }
    setDeliveryFee(world, inPath(c, 'cities').id, fee)
    return reply(c, fee)
  })

  const zoneInPath = (c: Context) =>
    deliveryZones(world).find(zone => zone.id === Number(c.req.param('id'))) ??
    refuse(404, 'ZONE_NOT_FOUND', 'نطاق التوصيل غير موجود')

  function zoneFields(sent: Body & { nameAr: string }) {
    const cityId = placeWithId(world, 'cities', sent.cityId).id
    // A zone may cover a city without naming a district; a missing or empty district is kept as
    // null.
    const district = sent.districtId ? placeWithId(world, 'districts', sent.districtId) : null
    if (district && district.cityId !== cityId) invalid('المديرية لا تتبع هذه المدينة')
    return { ...ownFields(sent), ...termsIn(sent), cityId, districtId: district?.id ?? null }
  }

  app.get(`${base}/delivery-zones`, c => {
    guard(c)
    return reply(c, deliveryZones(world))
  })
  app.post(`${base}/delivery-zones`, async c => {
    // The id comes last so that nothing before it can replace it, while isActive comes first so
    // that a sent value wins.
    const zone = { isActive: true, ...zoneFields(await sentPlace(c)), id: nextId(world) }
    deliveryZones(world).push(zone)
    return reply(c, zone, 201)
  })
  app.patch(`${base}/delivery-zones/:id`, async c => {
    const sent = await sentPlace(c)
    const zone = zoneInPath(c)
    // The stored zone lies under the sent fields, so terms that were not sent are filled from it
    // and the merged whole is checked again. Moving a zone to another city while its old district
    // remains is therefore refused.
    return reply(c, Object.assign(zone, zoneFields({ ...zone, ...sent })))
  })
  app.delete(`${base}/delivery-zones/:id`, c => {
    guard(c)
    return reply(c, Object.assign(zoneInPath(c), { isActive: false }))
  })
}

/** What was not sent stays as it is. */
const ownFields = ({ nameAr, nameEn, code, isActive }: Body & { nameAr: string }) => ({
  nameAr,
  ...(nameEn !== undefined && { nameEn: textOf(nameEn) }),
  ...(code !== undefined && { code: textOf(code) }),
  ...(typeof isActive === 'boolean' && { isActive }),
})

function termsIn({ deliveryFee, estimatedMinDays = 1, estimatedMaxDays = 3 }: Body) {
  if (typeof deliveryFee !== 'number' || deliveryFee < 0) invalid('أدخل رسوم توصيل صحيحة')
  const [min, max] = [Number(estimatedMinDays), Number(estimatedMaxDays)]
  // Written as a negation so that text which is no number fails too, since comparisons with NaN
  // are false. The defaults take part: a minimum of 5 with no maximum is tested as 5 against 3 and
  // refused.
  if (!(min <= max)) invalid('أقصى مدة لا تقل عن أقل مدة')
  return { deliveryFee, currency: 'YER', estimatedMinDays: min, estimatedMaxDays: max }
}

addLongList(world => {
  const { areas, districts } = places(world)
  // The added areas all hang under the last district. With 10 areas and a target of 50 the loop
  // adds 40, and a list already long enough is left alone.
  const districtId = districts.at(-1)?.id ?? 0
  while (areas.length < longListLength)
    areas.push({ id: nextId(world), nameAr: `حي ${areas.length}`, districtId, isActive: true })
})

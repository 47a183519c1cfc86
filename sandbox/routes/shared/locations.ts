/*
 * Lists states, cities, districts, areas and delivery zones, and describes a point on the map in
 * words. The lists share one helper that filters by parent and hides disabled rows, except from
 * office staff who read districts, areas or zones without naming a parent. A described point is
 * matched to the nearest town first, and then, if it lies inside it, to a district and an area.
 */
import type { Context, Hono } from 'hono'
import { nearest, townPlan } from '../../map/town-plan'
import { deliveryFeeIn } from '../../records/places'
import { type Point, placeNames, places } from '../../seed/places'
import { inOffice } from '../../server/access'
import { invalid, numberIn, Refusal, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'

export function locationRoutes(app: Hono, world: World) {
  // parentKey is both the query parameter and the field it is compared with: 'cityId' reads
  // ?cityId=5 and keeps rows whose cityId is 5. Without a parent in the query, rows of all parents
  // are kept.
  const list = <Row extends { isActive: boolean }>(c: Context, rows: Row[], parentKey?: keyof Row & string) => {
    const parent = parentKey && numberIn(c, parentKey)
    // The office reads all districts and areas at once from these paths; whoever chooses a place names its parent.
    const seesDisabled = (parentKey === 'cityId' || parentKey === 'districtId') && !parent && managesPlaces(world, c)
    const own = rows.filter(row => (row.isActive || seesDisabled) && (!parent || row[parentKey] === parent))
    return reply(c, own)
  }

  app.get('/locations/states', c => list(c, places(world).states))
  app.get('/locations/cities', c => list(c, places(world).cities, 'stateId'))
  app.get('/locations/districts', c => list(c, places(world).districts, 'cityId'))
  app.get('/locations/areas', c => list(c, places(world).areas, 'districtId'))
  app.get('/locations/delivery-zones', c => list(c, coverage(world), 'cityId'))

  app.get('/locations/reverse-geocode', c => {
    const latitude = numberIn(c, 'latitude')
    const longitude = numberIn(c, 'longitude')
    // Compared with undefined because 0 is a real coordinate and must not be taken for a missing
    // one.
    if (latitude === undefined || longitude === undefined) invalid('حدد الموقع على الخريطة')
    const described = describe(world, { latitude, longitude })
    return described ? reply(c, described) : refuse(404, 'PLACE_NOT_FOUND', 'الموقع خارج نطاق الخدمة')
  })
}

/** A point as map services describe it: by its street in a town, elsewhere roughly, by the next town. */
function describe(world: World, point: Point) {
  const { cities, states } = places(world)
  const { districts, areas } = townPlan(world)
  const town = nearest(cities, point)
  // Three ranges follow from the distance: below 8 the point is in the town, from 8 to 250 it is
  // described as near it, and beyond 250 there is no description and the route answers 404.
  if (!town || town.away > 250) return null
  const { place: city, away } = town
  const governorateName = states.find(one => one.id === city.stateId)?.nameAr ?? ''
  const isInTown = away < 8
  const own = districts.filter(one => one.cityId === city.id)
  const district = isInTown ? nearest(own, point)?.place : undefined
  // Outside a town there is no district, so no area matches, and both the area name and the street
  // stay empty.
  const quarters = areas.filter(one => one.districtId === district?.id)
  const areaName = nearest(quarters, point)?.place.nameAr ?? ''
  // The word for street is put in front once: حدة becomes شارع حدة, and a name that already begins
  // with it is kept.
  const street = !areaName || areaName.startsWith('شارع') ? areaName : `شارع ${areaName}`
  const names = isInTown ? [street, district?.nameAr, city.nameAr] : [`قرب ${city.nameAr}`, governorateName]
  // The set drops a repeated name, as when street and district are called the same, and the filter
  // drops empty ones.
  return {
    displayName: [...new Set(names)].filter(Boolean).join('، '),
    provider: 'MAP',
    fallback: !isInTown,
    requiresManualAddress: !isInTown,
    governorateName,
    cityName: city.nameAr,
    districtName: district?.nameAr ?? '',
    areaName,
    street,
    components: { state: governorateName, city: city.nameAr },
  }
}

function managesPlaces(world: World, c: Context) {
  // These lists are also read by people without office rights, so a refusal here means false and
  // does not fail the request.
  try {
    return Boolean(inOffice(world, c, 'manage_location'))
  } catch (refusal) {
    // A token that has run out must be renewed, or the office would silently miss the disabled rows.
    if (refusal instanceof Refusal && refusal.errorCode === 'TOKEN_EXPIRED') throw refusal
    return false
  }
}

/** For each district, whether anybody delivers there and at what price. */
function coverage(world: World) {
  return places(world).districts.map(({ id, cityId, isActive }) => {
    // Without terms the fee is 0 and is_serviceable is false, so a fee of 0 alone does not mean
    // free delivery.
    const terms = deliveryFeeIn(world, cityId, id)
    const { cityName, districtName } = placeNames(world, { cityId, districtId: id })
    return {
      id,
      cityId,
      districtId: id,
      city_name: cityName,
      district_name: districtName,
      area_name: '',
      fee_amount: terms?.deliveryFee ?? 0,
      currency: 'YER',
      is_serviceable: Boolean(terms),
      isActive,
      estimated_min_minutes: 40,
      estimated_max_minutes: 90,
    }
  })
}

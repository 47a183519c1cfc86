/*
 * Answers place lookups: states, cities, districts, areas, delivery zones and the town nearest to
 * a point. Each route reads `places(world)` per request and changes nothing in it. The narrowing
 * queries take the parent's id; when it is absent or 0, the whole list goes out. Delivery zones
 * are not kept as records but worked out from the districts.
 */
import type { Hono } from 'hono'
import { kilometres, placeNames, places } from '../seed/places'
import { numberIn, refuse, reply } from '../server/reply'
import type { World } from '../server/world'

export function locationRoutes(app: Hono, world: World) {
  app.get('/locations/states', c => reply(c, places(world).states))

  app.get('/locations/cities', c => {
    const stateId = numberIn(c, 'stateId')
    return reply(
      c,
      places(world).cities.filter(city => !stateId || city.stateId === stateId),
    )
  })

  app.get('/locations/districts', c => {
    const cityId = numberIn(c, 'cityId')
    return reply(
      c,
      places(world).districts.filter(district => !cityId || district.cityId === cityId),
    )
  })

  app.get('/locations/areas', c => {
    const districtId = numberIn(c, 'districtId')
    return reply(
      c,
      places(world).areas.filter(area => !districtId || area.districtId === districtId),
    )
  })

  app.get('/locations/delivery-zones', c => {
    const cityId = numberIn(c, 'cityId')
    return reply(
      c,
      deliveryZones(world).filter(zone => !cityId || zone.cityId === cityId),
    )
  })

  app.get('/locations/reverse-geocode', c => {
    const latitude = numberIn(c, 'latitude')
    const longitude = numberIn(c, 'longitude')
    if (latitude === undefined || longitude === undefined) refuse(422, 'VALIDATION_FAILED', 'حدد الموقع على الخريطة')
    const { cities, states } = places(world)
    // An empty list of cities leaves `nearest` undefined, which the check below refuses together
    // with anything over 250 km away; 250 exactly still passes.
    const [nearest] = cities
      .map(city => ({ city, away: kilometres(city, { latitude, longitude }) }))
      .sort((one, other) => one.away - other.away)
    if (!nearest || nearest.away > 250) refuse(404, 'PLACE_NOT_FOUND', 'الموقع خارج نطاق الخدمة')
    const { city, away } = nearest
    const state = states.find(one => one.id === city.stateId)?.nameAr ?? ''
    const label = away < 12 ? city.nameAr : `قرب ${city.nameAr}`
    // The set drops repeats, so a city that shares its state's name is written once.
    const address = [...new Set([label, state, 'اليمن'])].join('، ')
    return reply(c, { displayName: address, addressLabel: label, formattedAddress: address, cityId: city.id })
  })
}

/** Home delivery reaches the towns with stores, at a price that grows with the way; elsewhere nobody delivers. */
function deliveryZones(world: World) {
  const { cities, districts } = places(world)
  // The position sets price and time, so reordering this list changes both. A city that is not on
  // it gets rank -1.
  const served = ['صنعاء', 'عدن', 'تعز', 'إب', 'المكلا', 'الحديدة', 'ذمار']
  return districts.map(district => {
    const city = cities.find(one => one.id === district.cityId)
    const rank = served.indexOf(city?.nameAr ?? '')
    const { cityName, districtName } = placeNames(world, { cityId: district.cityId, districtId: district.id })
    // District 7 in a city of rank 2 costs 1000 + 500 + 250 = 1750 and takes 60 to 150 minutes. At
    // rank -1 the fee is 0, so `is_serviceable` is what tells an unserved district from a free
    // one.
    return {
      id: district.id,
      cityId: district.cityId,
      districtId: district.id,
      city_name: cityName,
      district_name: districtName,
      area_name: '',
      fee_amount: rank < 0 ? 0 : 1000 + rank * 250 + (district.id % 3) * 250,
      currency: 'YER',
      is_serviceable: rank >= 0,
      isActive: true,
      estimated_min_minutes: 40 + rank * 10,
      estimated_max_minutes: 90 + rank * 30,
    }
  })
}

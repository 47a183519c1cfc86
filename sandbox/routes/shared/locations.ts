import type { Hono } from 'hono'
import { nearest, townPlan } from '../../map/town-plan'
import { type Point, placeNames, places } from '../../seed/places'
import { numberIn, refuse, reply } from '../../server/reply'
import type { World } from '../../server/world'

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
    const described = describe(world, { latitude, longitude })
    return described ? reply(c, described) : refuse(404, 'PLACE_NOT_FOUND', 'الموقع خارج نطاق الخدمة')
  })
}

/** A point as map services describe it: by its street in a town, elsewhere roughly, by the next town. */
function describe(world: World, point: Point) {
  const { cities, states } = places(world)
  const { districts, areas } = townPlan(world)
  const town = nearest(cities, point)
  if (!town || town.away > 250) return null
  const { place: city, away } = town
  const governorateName = states.find(one => one.id === city.stateId)?.nameAr ?? ''
  const isInTown = away < 8
  const own = districts.filter(one => one.cityId === city.id)
  const district = isInTown ? nearest(own, point)?.place : undefined
  const quarters = areas.filter(one => one.districtId === district?.id)
  const areaName = nearest(quarters, point)?.place.nameAr ?? ''
  const street = !areaName || areaName.startsWith('شارع') ? areaName : `شارع ${areaName}`
  const names = isInTown ? [street, district?.nameAr, city.nameAr] : [`قرب ${city.nameAr}`, governorateName]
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

/** Home delivery reaches the towns with stores, at a price that grows with the way; elsewhere nobody delivers. */
function deliveryZones(world: World) {
  const { cities, districts } = places(world)
  const served = ['صنعاء', 'عدن', 'تعز', 'إب', 'المكلا', 'الحديدة', 'ذمار']
  return districts.map(district => {
    const city = cities.find(one => one.id === district.cityId)
    const rank = served.indexOf(city?.nameAr ?? '')
    const { cityName, districtName } = placeNames(world, { cityId: district.cityId, districtId: district.id })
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

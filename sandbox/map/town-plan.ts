import { kilometres, type Point, places } from '../seed/places'
import { perWorld } from '../server/world'

/** Stands `index` of `count` in a ring around the middle, so many kilometres away. */
function around(middle: Point, index: number, count: number, away: number): Point {
  const angle = (2 * Math.PI * index) / count
  return {
    latitude: middle.latitude + (away / 111) * Math.cos(angle),
    longitude: middle.longitude + (away / 108) * Math.sin(angle),
  }
}

function ring<Item>(items: Item[], middle: Point, away: number): (Item & Point)[] {
  return items.map((item, index) => ({ ...item, ...around(middle, index, items.length, items.length > 1 ? away : 0) }))
}

/** Where the districts and quarters of each town lie: in rings, the same on the map and in its addresses. */
export const townPlan = perWorld(world => {
  const { cities, districts, areas } = places(world)
  const placedDistricts = cities.flatMap(city => {
    const own = districts.filter(district => district.cityId === city.id)
    return ring(own, city, 1.4 + own.length * 0.2)
  })
  const placedAreas = placedDistricts.flatMap(district =>
    ring(
      areas.filter(area => area.districtId === district.id),
      district,
      0.35,
    ),
  )
  return { districts: placedDistricts, areas: placedAreas }
})

export function nearest<Place extends Point>(places: readonly Place[], point: Point) {
  let found: { place: Place; away: number } | undefined
  for (const place of places) {
    const away = kilometres(place, point)
    if (!found || away < found.away) found = { place, away }
  }
  return found
}

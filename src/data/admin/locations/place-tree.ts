import type { AdminPlace, PlaceLevel } from './admin-place'

export type PlaceLists = Record<PlaceLevel, readonly AdminPlace[]>

/** Where a place lies, or what a filter or a form has chosen. */
export type Parents = Pick<AdminPlace, 'stateId' | 'cityId' | 'districtId'>
export const noParents: Parents = { stateId: null, cityId: null, districtId: null }

/** A place with all its parents, their names, and the number of places directly below it. */
export type PlaceRow = AdminPlace & { stateName: string; cityName: string; districtName: string; childCount: number }
export type PlaceTree = Record<PlaceLevel, PlaceRow[]>

const byId = (places: readonly AdminPlace[]) =>
  new Map<number | null, AdminPlace>(places.filter(one => one.id > 0).map(one => [one.id, one]))

export function placeTree(lists: PlaceLists): PlaceTree {
  const [states, cities, districts] = [byId(lists.states), byId(lists.cities), byId(lists.districts)]

  const rowsOn = (level: PlaceLevel, childrensParents: (number | null)[] = []) => {
    const counts = new Map<number | null, number>()
    for (const id of childrensParents) counts.set(id, (counts.get(id) ?? 0) + 1)
    return lists[level].map(place => {
      const district = districts.get(place.districtId)
      const cityId = place.cityId ?? district?.cityId ?? null
      const stateId = place.stateId ?? cities.get(cityId)?.stateId ?? null
      return {
        ...place,
        stateId,
        cityId,
        stateName: states.get(stateId)?.name ?? '',
        cityName: cities.get(cityId)?.name ?? '',
        districtName: district?.name ?? '',
        childCount: counts.get(place.id) ?? 0,
      }
    })
  }
  const parentsOn = (level: PlaceLevel, key: keyof Parents) => lists[level].map(one => one[key])

  return {
    states: rowsOn('states', parentsOn('cities', 'stateId')),
    cities: rowsOn('cities', parentsOn('districts', 'cityId')),
    districts: rowsOn('districts', parentsOn('areas', 'districtId')),
    areas: rowsOn('areas'),
    zones: rowsOn('zones'),
  }
}

export const parentKeys: Record<PlaceLevel, (keyof Parents)[]> = {
  states: [],
  cities: ['stateId'],
  districts: ['stateId', 'cityId'],
  areas: ['stateId', 'cityId', 'districtId'],
  zones: ['stateId', 'cityId', 'districtId'],
}

const ownKeys = { states: 'stateId', cities: 'cityId', districts: 'districtId' } as const
const below = { cities: 'المدن', districts: 'المديريات', areas: 'الفروع', zones: 'نطاقات التوصيل' } as const

/** What lies in a place, counted level by level: "المدن 3، المديريات 12". Empty when nothing does. */
export function countBelow(tree: PlaceTree, level: PlaceLevel, { id }: AdminPlace, isActive: boolean) {
  if (level === 'areas' || level === 'zones') return ''
  const key = ownKeys[level]
  return (Object.keys(below) as (keyof typeof below)[])
    .filter(name => name !== level)
    .map(name => ({ name, count: tree[name].filter(row => row[key] === id && row.isActive === isActive).length }))
    .filter(({ count }) => count)
    .map(({ name, count }) => `${below[name]} ${count}`)
    .join('، ')
}

/** Only the choices above a level narrow it: a chosen city hides no other city. */
export const liesWithin = (level: PlaceLevel, place: Parents, chosen: Parents) =>
  parentKeys[level].every(key => chosen[key] === null || chosen[key] === place[key])

/** What choosing a parent changes: the choices below it are dropped. */
export const choosing = (key: keyof Parents, id: number | null): Partial<Parents> =>
  ({
    stateId: { ...noParents, stateId: id },
    cityId: { cityId: id, districtId: null },
    districtId: { districtId: id },
  })[key]

export function choicesFor(tree: PlaceTree, key: keyof Parents, { stateId, cityId }: Parents) {
  const places = {
    stateId: tree.states,
    cityId: tree.cities.filter(city => stateId === null || city.stateId === stateId),
    districtId: tree.districts.filter(district => cityId === null || district.cityId === cityId),
  }[key]
  return places.filter(one => one.id > 0).map(one => ({ value: one.id, label: one.name }))
}

/** A district may be chosen without its city, and a city without its governorate: those follow from it. */
export function withUpperParents(tree: PlaceTree, { stateId, cityId, districtId }: Parents): Parents {
  const ownCityId = tree.districts.find(one => one.id === districtId)?.cityId ?? cityId
  return { stateId: tree.cities.find(one => one.id === ownCityId)?.stateId ?? stateId, cityId: ownCityId, districtId }
}

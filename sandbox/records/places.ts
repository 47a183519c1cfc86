import { deliveryFees } from '../seed/customers/addresses'
import { type Area, type City, type District, type Place, places } from '../seed/places'
import { refuse } from '../server/reply'
import { nextId, perWorld, type World } from '../server/world'

export type PlaceLevel = 'states' | 'cities' | 'districts' | 'areas'

/** Each level with the key by which its places name their parent, and the level under it. */
const levels = {
  states: { parentKey: null, below: 'cities' },
  cities: { parentKey: 'stateId', below: 'districts' },
  districts: { parentKey: 'cityId', below: 'areas' },
  areas: { parentKey: 'districtId', below: null },
} as const

type AnyPlace = Place & Partial<City & District & Area>
const placesOn = (world: World, level: PlaceLevel): AnyPlace[] => places(world)[level]

export const placeWithId = (world: World, level: PlaceLevel, id: unknown) =>
  placesOn(world, level).find(one => one.id === Number(id)) ?? refuse(404, 'PLACE_NOT_FOUND', 'الموقع غير موجود')

/** `own` names the parent: `addPlace(world, 'districts', { cityId, nameAr })`. */
export function addPlace(world: World, level: PlaceLevel, own: Pick<Place, 'nameAr'> & Partial<AnyPlace>) {
  const { parentKey } = levels[level]
  const siblings = placesOn(world, level).filter(one => !parentKey || one[parentKey] === own[parentKey])
  if (siblings.some(one => one.nameAr === own.nameAr)) refuse(409, 'PLACE_EXISTS', 'هذا الاسم موجود بالفعل')
  // Nobody is asked where a new city lies, so the map has it beside a neighbour.
  const { latitude = 15, longitude = 45 } = siblings[0] ?? {}
  const position = level === 'cities' && { latitude: latitude + 0.2, longitude: longitude + 0.2 }
  const place = { id: nextId(world), isActive: true, ...position, ...own }
  placesOn(world, level).push(place)
  return place
}

/** Disabling a place disables what lies below it; enabling it leaves those as they are. */
export function changePlace(world: World, level: PlaceLevel, place: AnyPlace, change: Partial<AnyPlace>) {
  Object.assign(place, change)
  if (change.isActive !== false) return
  const { below } = levels[level]
  if (!below) return
  const key = levels[below].parentKey
  for (const child of placesOn(world, below))
    if (child[key] === place.id) changePlace(world, below, child, { isActive: false })
  if (key === 'cityId' || key === 'districtId')
    for (const zone of deliveryZones(world)) if (zone[key] === place.id) zone.isActive = false
}

type DeliveryFee = ReturnType<typeof deliveryFees>[number]

/**
 * The fee that the checkout asks at least: that of the district's zone, else of a zone for the whole city, else the
 * city's own. Nothing where the city has no delivery.
 */
export function deliveryFeeIn(world: World, cityId: number | undefined, districtId?: number | null) {
  const isOpen = places(world).cities.some(city => city.id === cityId && city.isActive)
  const ofCity = deliveryFees(world).find(fee => fee.cityId === cityId && fee.isDeliveryAvailable)
  if (!isOpen || !ofCity) return undefined
  const zones = deliveryZones(world).filter(zone => zone.cityId === cityId && zone.isActive)
  const zone = zones.find(one => one.districtId === districtId) ?? zones.find(one => !one.districtId)
  const { deliveryFee, estimatedMinDays, estimatedMaxDays } = zone ?? ofCity
  return { ...ofCity, deliveryFee, estimatedMinDays, estimatedMaxDays }
}

export function setDeliveryFee(world: World, cityId: number, fee: Omit<DeliveryFee, 'id' | 'cityId'>) {
  const known = deliveryFees(world).find(one => one.cityId === cityId)
  if (known) Object.assign(known, fee)
  else deliveryFees(world).push({ id: cityId, cityId, ...fee })
}

export interface DeliveryZone extends Place, Omit<DeliveryFee, 'isDeliveryAvailable'> {
  districtId: number | null
}

const centralDistricts = ['السبعين', 'التحرير']

/** At first the districts that cost more than their town's own fee. */
export const deliveryZones = perWorld(world =>
  places(world).districts.flatMap(({ id, nameAr, cityId }): DeliveryZone[] => {
    const fee = deliveryFees(world).find(one => one.cityId === cityId)
    if (!fee || id % 3 === 0 || centralDistricts.includes(nameAr)) return []
    const { isDeliveryAvailable: isActive, ...terms } = fee
    const deliveryFee = fee.deliveryFee + (id % 3) * 250
    return [{ ...terms, id, districtId: id, nameAr, code: `Z${id}`, deliveryFee, isActive }]
  }),
)

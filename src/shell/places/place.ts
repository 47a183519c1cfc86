export interface Place {
  stateId: number | null
  cityId: number | null
  districtId: number | null
  areaId: number | null
  stateName?: string
  cityName?: string
  districtName?: string
  areaName?: string
}

export type PlaceLevel = 'state' | 'city' | 'district' | 'area'

export const noPlace: Place = { stateId: null, cityId: null, districtId: null, areaId: null }

/** From wide to narrow. */
export const placeLevels: readonly PlaceLevel[] = ['state', 'city', 'district', 'area']

/** The place with another choice at one level: what was chosen below it belonged to the old one. */
export function withPlace(place: Place, level: PlaceLevel, id: number | null, name?: string): Place {
  const changed = { ...place, [`${level}Id`]: id, [`${level}Name`]: name }
  for (const lower of placeLevels.slice(placeLevels.indexOf(level) + 1)) {
    changed[`${lower}Id`] = null
    changed[`${lower}Name`] = undefined
  }
  return changed
}

import { firstWhole } from '@/core/read/read'
import type { AdminStore } from '../stores/admin-store'
import { activeStatuses } from '../stores/store-labels'
import type { AdminPlace, PlaceLevel } from './admin-place'
import type { PlaceTree } from './place-tree'

type Deliveries = Pick<PlaceTree, 'cities' | 'zones'>
type Where = Pick<AdminPlace, 'cityId' | 'districtId'>
type Change = Partial<Where & Pick<AdminPlace, 'isActive' | 'isDeliveryAvailable'>>

/** As the checkout asks it: by the district's zone, else one for the whole city, else the city's own fee. */
function leastFee({ cities, zones }: Deliveries, { cityId, districtId }: Where) {
  const city = cities.find(one => one.id === cityId)
  if (!city?.isActive || !city.hasFee || !city.isDeliveryAvailable) return null
  const open = zones.filter(zone => zone.cityId === cityId && zone.isActive)
  return (open.find(zone => zone.districtId === districtId) ?? open.find(zone => !zone.districtId) ?? city).fee
}

/** A place takes what lies in it along when it is switched off. */
const hitBy = {
  states: { cities: 'stateId', zones: null },
  cities: { cities: 'id', zones: null },
  districts: { cities: null, zones: 'districtId' },
  areas: { cities: null, zones: null },
  zones: { cities: null, zones: 'id' },
} as const

/** What a change of a place does to deliveries: the cities that lose theirs, and where another fee takes a zone's place. */
export function deliveryLoss(
  tree: Deliveries,
  level: PlaceLevel,
  { id, cityId, districtId }: AdminPlace,
  { isActive, ...moved }: Change,
) {
  // Switched on again, a place leaves what lies in it as it is.
  const to = isActive === false ? { ...moved, isActive } : moved
  const changed = <Row extends AdminPlace>(rows: readonly Row[], key: keyof Row | null) =>
    rows.map(row => (key && row[key] === id ? { ...row, ...to } : row))
  const after = {
    cities: changed(tree.cities, hitBy[level].cities),
    zones: changed(tree.zones, hitBy[level].zones),
  }
  const delivers = (deliveries: Deliveries, cityId: number) =>
    leastFee(deliveries, { cityId, districtId: null }) !== null
  const where = { cityId, districtId: level === 'districts' ? id : districtId }
  const [before, now] = hitBy[level].zones ? [leastFee(tree, where), leastFee(after, where)] : []
  return {
    cities: tree.cities.filter(city => delivers(tree, city.id) && !delivers(after, city.id)),
    fee: before != null && now != null && before !== now ? { before, now } : null,
  }
}

/** Those that sell parts from a branch in one of these cities. */
export const storesIn = (stores: readonly AdminStore[], cities: readonly AdminPlace[]) =>
  stores.filter(
    ({ type, status, branches }) =>
      type !== 'WORKSHOP' &&
      activeStatuses.includes(status) &&
      branches.some(({ raw, city }) => {
        const cityId = firstWhole(raw, 'cityId', 'city.id')
        return cities.some(one => (cityId === null ? one.name === city : one.id === cityId))
      }),
  )

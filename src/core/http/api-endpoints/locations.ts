/*
 * Gives location paths in two groups: those under /locations/admin, which include builders for
 * single records, and fixed paths without the admin segment. The levels nest as state, city,
 * district and area, yet each record is addressed by its own id alone.
 */
import { type Id, path } from '@/core/routes/path'

export const adminLocationArea = (areaId: Id) => path`/locations/admin/areas/${areaId}`
export const adminLocationCities = '/locations/admin/cities'
export const adminLocationCity = (cityId: Id) => path`/locations/admin/cities/${cityId}`
export const adminLocationCityDeliveryFee = (cityId: Id) => path`/locations/admin/cities/${cityId}/delivery-fee`
/**
 * The id here is the parent's: city 4 spells /locations/admin/cities/4/districts, whereas one
 * district is reached through `adminLocationDistrict` with the district's id. Areas under a
 * district work the same way.
 */
export const adminLocationCityDistricts = (cityId: Id) => path`/locations/admin/cities/${cityId}/districts`
export const adminDeliveryZones = '/locations/admin/delivery-zones'
export const adminDeliveryZone = (zoneId: Id) => path`/locations/admin/delivery-zones/${zoneId}`
export const adminLocationDistrict = (districtId: Id) => path`/locations/admin/districts/${districtId}`
export const adminLocationDistrictAreas = (districtId: Id) => path`/locations/admin/districts/${districtId}/areas`
export const adminLocationStates = '/locations/admin/states'
export const adminLocationState = (stateId: Id) => path`/locations/admin/states/${stateId}`
export const locationAreas = '/locations/areas'
export const locationCities = '/locations/cities'
export const deliveryFees = '/locations/delivery-fees'
export const deliveryZones = '/locations/delivery-zones'
export const locationDistricts = '/locations/districts'
export const reverseGeocode = '/locations/reverse-geocode'
export const locationStates = '/locations/states'

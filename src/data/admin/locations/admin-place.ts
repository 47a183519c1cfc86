import { first, firstMap, firstNumber, firstText, firstWhole, type JsonMap, toNumber } from '@/core/read/read'

export type PlaceLevel = 'states' | 'cities' | 'districts' | 'areas' | 'zones'

/** A governorate, city, district, area or delivery zone. What its level does not have is null or empty. */
export const AdminPlace = {
  fromMap(map: JsonMap) {
    // A city carries its terms of delivery as a record; a zone has them among its own fields.
    const feeRecord = firstMap(map, 'deliveryFee')
    const terms = { ...map, ...feeRecord }
    const fee = firstNumber(feeRecord, 'deliveryFee') ?? toNumber(first(map, 'deliveryFee'))
    return {
      id: firstWhole(map, 'id') ?? 0,
      name: firstText(map, 'nameAr', 'name', 'label', 'title'),
      nameEn: firstText(map, 'nameEn'),
      code: firstText(map, 'code'),
      isActive: map.isActive === true || map.is_active === true,
      stateId: firstWhole(map, 'stateId', 'governorateId', 'state.id'),
      cityId: firstWhole(map, 'cityId', 'city.id'),
      districtId: firstWhole(map, 'districtId', 'district.id'),
      fee: fee ?? 0,
      /** A city whose fee nobody has set does not deliver for nothing. */
      hasFee: fee !== null,
      currency: firstText(terms, 'currency') || 'YER',
      isDeliveryAvailable: (first(feeRecord, 'isDeliveryAvailable') ?? true) === true,
      minDays: firstWhole(terms, 'estimatedMinDays'),
      maxDays: firstWhole(terms, 'estimatedMaxDays'),
    }
  },
}
export type AdminPlace = ReturnType<typeof AdminPlace.fromMap>

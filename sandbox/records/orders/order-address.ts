import { type SavedAddress, savedAddresses } from '../../seed/customers/addresses'
import { placeNames } from '../../seed/places'
import { textOf } from '../../server/reply'
import type { World } from '../../server/world'
import type { OrderAddress } from './order'

const landmarkMark = 'أقرب معلم: '

/** A saved address as an order keeps it; nothing when it has no point on the map that a driver could go to. */
export function orderAddress(world: World, saved?: SavedAddress): OrderAddress | null {
  if (!saved || saved.latitude === null || saved.longitude === null) return null
  const { cityName, districtName } = placeNames(world, saved)
  const notes = (saved.addressLine2 ?? '').split('\n')
  return {
    label: saved.label,
    recipientName: saved.recipientName,
    phone: saved.phone,
    city: cityName,
    district: districtName,
    addressLine: saved.addressLine1,
    landmark: notes.find(line => line.startsWith(landmarkMark))?.slice(landmarkMark.length) ?? '',
    driverNote: notes.filter(line => !line.startsWith(landmarkMark)).join('، '),
    latitude: saved.latitude,
    longitude: saved.longitude,
  }
}

/** The address that a request names, among the person's own. */
export const namedAddress = (world: World, personId: string, sent: Record<string, unknown>) =>
  savedAddresses(world).find(
    one =>
      one.personId === personId &&
      [String(one.id), `adr-${one.id}`].some(
        id => id === textOf(sent.addressId) || id === textOf(sent.customerAddressId),
      ),
  )

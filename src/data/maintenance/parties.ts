import { firstMap, firstText, isMap, type JsonMap } from '@/core/read/read'

/** A related record, which the server sometimes wraps in `data`. */
function related(record: JsonMap, ...keys: string[]) {
  const found = firstMap(record, ...keys)
  return isMap(found.data) ? found.data : found
}

const named = (record: JsonMap) => ({
  id: firstText(record, 'id'),
  name: firstText(record, 'name', 'displayName', 'nameAr', 'fullName', 'branchName'),
})

export const wordsOf = (record: JsonMap, ...keys: string[]) =>
  keys
    .map(key => firstText(record, key))
    .filter(Boolean)
    .join(' ')

/** Who and what a booking or a maintenance order is about, under the customer's names or the workshop's older ones. */
export function readParties(record: JsonMap) {
  const workshop = related(record, 'workshop', 'organization')
  const branch = related(record, 'branch')
  const customer = related(record, 'customer')
  const vehicle = related(record, 'vehicle', 'customerVehicle')
  return {
    service: named(related(record, 'service', 'workshopService')),
    workshop: { ...named(workshop), isSuspended: firstText(workshop, 'status') === 'SUSPENDED' },
    technician: named(related(record, 'primaryTechnician', 'technician')),
    branch: { ...named(branch), address: firstText(branch, 'address', 'addressLine1') },
    customer: { ...named(customer), phone: firstText(customer, 'phone') },
    vehicle: {
      id: firstText(vehicle, 'id'),
      label: wordsOf(vehicle, 'nickname', 'make', 'model', 'year'),
      shortLabel: wordsOf(vehicle, 'make', 'model', 'year'),
      fullLabel: wordsOf(vehicle, 'nickname', 'make', 'model', 'variant', 'year'),
      plateNumber: firstText(vehicle, 'plateNumber'),
      vin: firstText(vehicle, 'vin'),
    },
  }
}

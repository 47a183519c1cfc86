import type { LocalStorageService } from '@/core/storage/local-storage-service'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import type { CheckoutServices } from './checkout-services'
import { type CheckoutData, type CheckoutState, priceKey } from './checkout-state'
import { isDeliverable, priceCart } from './price-cart'

/** Prices the cart with the choices, for the address that was chosen or suits best. `held` is the quote until now. */
export async function loadCheckout(
  services: Pick<CheckoutServices, 'checkout' | 'addresses' | 'local' | 'person'>,
  choices: CheckoutState,
  held?: CheckoutData,
): Promise<CheckoutData> {
  const [read, kept] = await Promise.all([services.addresses().catch(() => null), keptBy(services.local)])
  // A pickup can be ordered without them.
  const addresses = read ?? held?.addresses ?? []
  const addressesFailed = !read && !addresses.length
  const address = pickAddress(addresses, choices.addressId)
  const { cityId, districtId } = address?.cityId ? address : kept
  const priced = await priceCart(choice => services.checkout.checkoutPreview(choice), {
    merchants: held?.preview.merchants ?? [],
    fulfillments: choices.fulfillments,
    address,
    hasAddress: isDeliverable(address),
    cityId,
    districtId,
    couponCode: choices.askedCoupon || null,
  })
  const person = services.person()
  const { cityName, districtName } = address ?? kept
  const addressId = priced.address?.id ?? choices.addressId
  return {
    ...priced,
    addresses,
    addressesFailed,
    isOffline: addressesFailed,
    addressId,
    cityName,
    districtName,
    sender: {
      name: firstReal(person?.displayName, kept.profileName, address?.recipientName),
      identifier: firstReal(person?.phone, address?.phone, address?.alternativePhone),
    },
    pricedFor: priceKey({ fulfillments: priced.fulfillments, addressId, coupon: priced.couponCode ?? '' }),
  }
}

const pickAddress = (addresses: readonly CustomerAddressModel[], chosen: string | null) =>
  addresses.find(one => one.id === chosen) ?? addresses.find(one => one.isDefault) ?? addresses[0] ?? null

async function keptBy(local: LocalStorageService) {
  const [cityId, districtId, cityName, districtName, profileName] = await Promise.all([
    local.getSelectedCityId(),
    local.getSelectedDistrictId(),
    local.getSelectedCity(),
    local.getSelectedDistrict(),
    local.getProfileName(),
  ])
  return { cityId, districtId, cityName, districtName, profileName }
}

/** Old records hold these words where a value was missing. */
const blanks = ['', 'null', 'undefined', 'none', 'n/a', '-', '—']
const firstReal = (...texts: (string | undefined)[]) =>
  texts.map(text => text?.trim() ?? '').find(text => !blanks.includes(text.toLowerCase())) ?? ''

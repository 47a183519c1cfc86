export { CheckoutAddressView } from './checkout/checkout-address-view'
export { editAddress } from './edit-address'

import type { QueryClient } from '@tanstack/react-query'
import type { Address } from '@/core/routes/address'
import type { LocalStorageService } from '@/core/storage/local-storage-service'
import type { CheckoutRepository } from '@/data/cart/checkout/checkout-repository'
import type { OrderPlacement } from '@/data/cart/checkout/order-placement'
import type { PaymentRepository } from '@/data/cart/checkout/payment-repository'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import type { SnackTone } from '@/ui/feedback/snack'
import type { CheckoutSection } from './order-checks'

/** What the checkout needs of the app around it. */
export interface CheckoutServices {
  checkout: Pick<CheckoutRepository, 'checkoutPreview' | 'transferOptions'>
  placement: Pick<OrderPlacement, 'placeOrder' | 'findLostOrder' | 'told' | 'transferOf'>
  payment: Pick<PaymentRepository, 'uploadPaymentReceipt' | 'submitPaymentProof' | 'getPaymentSummary'>
  isCartEmpty: () => Promise<boolean>
  addresses: () => Promise<readonly CustomerAddressModel[]>
  local: LocalStorageService
  person: () => { displayName: string; phone: string } | null | undefined
  isSignedIn: () => Promise<boolean>
  /** Runs what one press sends: it ends with its session. */
  press: <Result>(work: () => Promise<Result>) => Promise<Result>
  queries: QueryClient
  afterWrite: () => void
  say: (text: string, tone: SnackTone) => void
  /** Brings a part of the page into sight. */
  show: (section: CheckoutSection) => void
  /** Whether the person is still at the checkout: what ends later must not lead them away from where they went. */
  isHere: () => boolean
  /** The app was opened, or opened again, at the checkout. */
  startedHere: boolean
  leaveFor: (address: Address) => void
  openAddressMap: () => void
}

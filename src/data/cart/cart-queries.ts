import { queryOptions } from '@tanstack/react-query'
import { cartRepository } from './cart-repository'
import { paymentRepository } from './checkout/payment-repository'
import { couponsRepository } from './coupons-repository'
import { within } from './within'

/** Kept for five minutes after the cart was last in sight, so that it is there at once when opened again. */
export const cartQuery = () =>
  queryOptions({ queryKey: ['cart'], queryFn: () => within(12_000, cartRepository.getCart()), gcTime: 300_000 })

export const couponsQuery = () =>
  queryOptions({ queryKey: ['cart', 'coupons'], queryFn: () => couponsRepository.getCustomerCoupons() })

export const paymentSummaryQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'payment'],
    queryFn: () => paymentRepository.getPaymentSummary(orderId),
  })

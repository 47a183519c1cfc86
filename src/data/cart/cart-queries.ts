import { queryOptions } from '@tanstack/react-query'
import { within } from '@/core/time/within'
import { type CartRepository, cartRepository } from './cart-repository'
import { paymentRepository } from './checkout/payment-repository'
import { couponsRepository } from './coupons-repository'

/** Kept for five minutes after the cart was last in sight: opened again it is there at once, and loads anew. */
export const cartQuery = (cart: Pick<CartRepository, 'getCart'> = cartRepository) =>
  queryOptions({
    queryKey: ['cart'],
    queryFn: () => within(12_000, cart.getCart()),
    gcTime: 300_000,
    staleTime: 0,
  })

export const couponsQuery = () =>
  queryOptions({ queryKey: ['cart', 'coupons'], queryFn: () => couponsRepository.getCustomerCoupons() })

export const paymentSummaryQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'payment'],
    queryFn: () => paymentRepository.getPaymentSummary(orderId),
  })

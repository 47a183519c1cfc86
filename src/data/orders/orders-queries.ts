import { queryOptions } from '@tanstack/react-query'
import { ApiException } from '@/core/http/api-exception'
import { type SessionStore, sessionStore } from '@/data/auth/session-store'
import type { OrderSummaryModel } from './order-summary'
import { type OrdersRepository, ordersRepository } from './orders-repository'

export interface OrdersViewState {
  signInRequired: boolean
  orders: readonly OrderSummaryModel[]
}

const signInRequired: OrdersViewState = { signInRequired: true, orders: [] }

/** The customer's orders. A guest, or somebody whose session has ended, is asked to sign in and sees no error. */
export async function loadOrders(
  session: Pick<SessionStore, 'isAuthenticated'> = sessionStore,
  repository: Pick<OrdersRepository, 'getMyOrders'> = ordersRepository,
): Promise<OrdersViewState> {
  if (!(await session.isAuthenticated())) return signInRequired
  try {
    return { signInRequired: false, orders: await repository.getMyOrders() }
  } catch (error) {
    if (error instanceof ApiException && error.statusCode === 401) return signInRequired
    throw error
  }
}

export const ordersQuery = () =>
  queryOptions({ queryKey: ['orders', 'mine'], queryFn: () => loadOrders(), gcTime: Number.POSITIVE_INFINITY })

export const orderDetailQuery = (orderId: string) =>
  queryOptions({ queryKey: ['orders', orderId, 'detail'], queryFn: () => ordersRepository.getOrderDetail(orderId) })

export const orderInvoiceQuery = (orderId: string) =>
  queryOptions({ queryKey: ['orders', orderId, 'invoice'], queryFn: () => ordersRepository.getOrderInvoice(orderId) })

export const deliveryProofQuery = (orderId: string) =>
  queryOptions({ queryKey: ['orders', orderId, 'proof'], queryFn: () => ordersRepository.getDeliveryProof(orderId) })

export const cancellationOptionsQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'cancellation'],
    queryFn: () => ordersRepository.getCancellationOptions(orderId),
  })

export const reviewOptionsQuery = (orderId: string) =>
  queryOptions({ queryKey: ['orders', orderId, 'review'], queryFn: () => ordersRepository.getReviewOptions(orderId) })

export const shipmentTrackingQuery = (orderId: string) =>
  queryOptions({
    queryKey: ['orders', orderId, 'shipment'],
    queryFn: () => ordersRepository.getOrderShipmentTracking(orderId),
  })

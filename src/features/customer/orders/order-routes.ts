import { addressOf } from '@/core/routes/address'

/** Where a customer's order can be seen and changed. */
export const orderRoutes = {
  list: '/marketplace/my-orders',
  detail: (id: string) => addressOf('/marketplace/my-orders/detail/:id', { id }),
  cancel: (id: string) => addressOf('/marketplace/my-orders/cancel/:id', { id }),
  review: (id: string) => addressOf('/marketplace/my-orders/review/:id', { id }),
  return: (id: string) => addressOf('/marketplace/my-orders/return/:id', { id }),
  dispute: (id: string) => addressOf('/marketplace/my-orders/dispute/:id', { id }),
  payment: (id: string) => addressOf('/marketplace/payment-result/:id', { id }),
  tracking: (id: string) => addressOf('/customer/tracking', { orderId: id }),
  chat: (id: string) => addressOf('/customer/chat', { chatId: id }),
} as const

import { path } from '@/core/routes/path'

/** Where a customer's order can be seen and changed. */
export const orderRoutes = {
  list: '/marketplace/my-orders',
  detail: (id: string) => path`/marketplace/my-orders/detail/${id}`,
  cancel: (id: string) => path`/marketplace/my-orders/cancel/${id}`,
  review: (id: string) => path`/marketplace/my-orders/review/${id}`,
  return: (id: string) => path`/marketplace/my-orders/return/${id}`,
  dispute: (id: string) => path`/marketplace/my-orders/dispute/${id}`,
  payment: (id: string) => path`/marketplace/payment-result/${id}`,
  tracking: (id: string) => `/customer/tracking?orderId=${encodeURIComponent(id)}`,
  chat: (id: string) => `/customer/chat?chatId=${encodeURIComponent(id)}`,
}

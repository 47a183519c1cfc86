import { go } from '@/core/routes/go'
import { ordersRepository } from '@/data/orders/orders-repository'
import { orderRoutes } from './order-routes'
import { useOrderAction } from './use-order-action'

/** Opens the conversation with the store about an order. */
export const useMerchantChat = () =>
  useOrderAction((orderId: string) => ordersRepository.openMerchantContact(orderId), {
    onDone: chatId => go(orderRoutes.chat(chatId)),
    failed: 'تعذر فتح المحادثة: ',
  })

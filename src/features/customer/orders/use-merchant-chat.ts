import { go } from '@/core/routes/go'
import { ordersRepository } from '@/data/orders/orders-repository'
import { useAction } from '@/shell/saving/use-action'
import { orderRoutes } from './order-routes'

/** Opens the conversation with the store about an order. */
export const useMerchantChat = () =>
  useAction((orderId: string) => ordersRepository.openMerchantContact(orderId), {
    onDone: chatId => go(orderRoutes.chat(chatId)),
    failed: 'تعذر فتح المحادثة: ',
  })

import { type ConsoleTable, page } from '../router/page'

export const driverPages: ConsoleTable<'driver'> = {
  '/driver/chat': page(
    () => import('@/features/shared/chat/customer-chat-page'),
    (file, _, query) => <file.CustomerChatPage query={query} driverMode />,
  ),
  '/driver/deliveries': page(
    () => import('@/features/driver/deliveries/driver-deliveries-page'),
    file => <file.DriverDeliveriesPage />,
  ),
}

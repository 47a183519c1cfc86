/*
 * Pairs the driver's addresses with their page files; the deliveries row also hands over a read to
 * start early.
 */
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type ConsoleTable, page } from '../router/page'
import { asks } from './ask-ahead'

/**
 * Calling asks here sends nothing: it returns a function, and requests start when that runs.
 */
export const driverPages: ConsoleTable<'driver'> = {
  '/driver/chat': page(
    () => import('@/features/shared/chat/customer-chat-page'),
    (file, _, query) => <file.CustomerChatPage query={query} driverMode />,
  ),
  '/driver/deliveries': page(
    () => import('@/features/driver/deliveries/driver-deliveries-page'),
    file => <file.DriverDeliveriesPage />,
    asks(ApiEndpoints.driverShipments),
  ),
}

import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminOrdersRepository } from './admin-orders-repository'

export const adminOrdersQuery = () =>
  queryOptions({
    queryKey: ['admin', 'orders', 'list'],
    queryFn: () => adminOrdersRepository.orders(),
    ...freshFor(20),
  })

export const adminOrderDetailQuery = (idOrCode: string) =>
  queryOptions({
    queryKey: ['admin', 'orders', 'detail', idOrCode],
    queryFn: () => adminOrdersRepository.orderDetail(idOrCode),
    ...freshFor(60),
  })

import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminProductsRepository } from './admin-products-repository'

export const adminProductsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'products', 'list'],
    queryFn: () => adminProductsRepository.adminProducts(),
    ...freshFor(0),
  })

export const adminProductsSummaryQuery = () =>
  queryOptions({
    queryKey: ['admin', 'products', 'summary'],
    queryFn: () => adminProductsRepository.adminProductsSummary(),
    ...freshFor(0),
  })

import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminStoresRepository } from './admin-stores-repository'

export const adminStoresQuery = () =>
  queryOptions({
    queryKey: ['admin', 'stores'],
    queryFn: () => adminStoresRepository.stores(),
    ...freshFor(20),
  })

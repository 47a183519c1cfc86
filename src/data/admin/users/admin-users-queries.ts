import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminUsersRepository } from './admin-users-repository'

export const adminUsersQuery = () =>
  queryOptions({
    queryKey: ['admin', 'users'],
    queryFn: () => adminUsersRepository.users(),
    ...freshFor(20),
  })

export const adminRolesQuery = () =>
  queryOptions({
    queryKey: ['admin', 'roles'],
    queryFn: () => adminUsersRepository.roles(),
    ...freshFor(600),
  })

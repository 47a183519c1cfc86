import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/data/query/query-client'
import { showEdit } from '@/data/query/show-edit'
import { freshFor } from '../admin-requests'
import type { AdminUser } from './admin-user'
import { adminUsersRepository } from './admin-users-repository'

export const adminUsersQuery = () =>
  queryOptions({
    queryKey: ['admin', 'users'],
    queryFn: () => adminUsersRepository.users(),
    ...freshFor(20),
  })

/** What the server has accepted shows at once; the long list takes seconds to come again. */
export const changeUsersList = (change: (users: AdminUser[]) => AdminUser[]) =>
  queryClient.setQueryData(adminUsersQuery().queryKey, users => users && change(users))

export const showChangedUser = (id: string, changes: Partial<AdminUser>) => showEdit(adminUsersQuery(), id, changes)

export const adminRolesQuery = () =>
  queryOptions({
    queryKey: ['admin', 'roles'],
    queryFn: () => adminUsersRepository.roles(),
    ...freshFor(600),
  })

import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminVerificationsRepository } from './admin-verifications-repository'

export const verificationRequestsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'verifications', 'list'],
    queryFn: () => adminVerificationsRepository.verificationRequests(),
    ...freshFor(15),
  })

export const verificationDetailQuery = (requestId: string) =>
  queryOptions({
    queryKey: ['admin', 'verifications', 'detail', requestId],
    queryFn: () => adminVerificationsRepository.verificationDetail(requestId),
    ...freshFor(0),
  })

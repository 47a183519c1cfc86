import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminSubscriptionsRepository } from '../subscriptions/admin-subscriptions-repository'
import { adminVerificationsRepository } from './admin-verifications-repository'
import { reviewQueueOf } from './review-queue'
import { recoverLatestSubscription } from './subscription-search'
import type { VerificationDetails } from './verification-details'
import type { VerificationRequest } from './verification-request'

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
    // Whoever decides must see the papers as they are now, never those of the last opening.
    gcTime: 0,
  })

export const recoveredSubscriptionQuery = (details: VerificationDetails) =>
  queryOptions({
    queryKey: ['admin', 'verifications', 'subscription', details.id],
    queryFn: () => recoverLatestSubscription(adminSubscriptionsRepository, details.raw),
    enabled: !details.subscription,
    gcTime: 0,
  })

let isFullReadWanted = false

/** Makes the next read of the reviewers' queue a full one; the polls between are light. */
export function wantFullQueue() {
  isFullReadWanted = true
}

export const adminVerificationsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'verifications', 'queue'],
    async queryFn({ client, queryKey }): Promise<VerificationRequest[]> {
      const known = client.getQueryData<VerificationRequest[]>(queryKey)
      const isFull = isFullReadWanted || !known
      isFullReadWanted = false
      if (isFull) return adminVerificationsRepository.verificationRequests({ forceRefresh: true })
      const listed = await adminVerificationsRepository.verificationRequests({ liveRefresh: true })
      // A light read does not look at the users, so what only they told of stays until the next full one.
      return [...listed, ...known.filter(one => one.onlyFromUsers && !listed.some(({ id }) => id === one.id))]
    },
    select: reviewQueueOf,
    ...freshFor(0),
  })

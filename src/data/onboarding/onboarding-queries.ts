import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { every } from '@/data/query/every'
import { subscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import type { ProviderApplication } from './provider-application'
import { providerOnboardingController } from './provider-onboarding-controller'
import { loadStanding } from './provider-standing'

/** Read anew for every step: a step that judged by an earlier answer would send the person back to the one just saved. */
export const onboardingQuery = (step: string) =>
  queryOptions({
    queryKey: ['onboarding', 'step', step],
    queryFn: () => providerOnboardingController.load(),
    gcTime: 0,
  })

export const registrationDraftQuery = () =>
  queryOptions({
    queryKey: ['onboarding', 'draft'],
    queryFn: () => localStorageService.getProviderRegistrationDraft().catch(() => null),
    gcTime: 0,
  })

const sources = {
  onboarding: providerOnboardingController,
  subscriptions: subscriptionsRepository,
  storage: localStorageService,
}

/** The ticks may be answered from the client's read cache: several forced reads every three seconds are too many. */
export const providerStandingQuery = (organizationId = '') =>
  queryOptions({
    queryKey: ['onboarding', 'standing', organizationId],
    queryFn: async ({ client, queryKey }) => {
      const before = client.getQueryData<Awaited<ReturnType<typeof loadStanding>>>(queryKey)
      const standing = await loadStanding(sources, organizationId, before)
      if (standing && !sessionKnows(standing.application)) await authController.refreshCurrentUser()
      if (standing?.isReady) {
        // The console opens now, and would show the plan as it stood before the decision.
        apiClient.forgetReads()
        await client.resetQueries({ queryKey: ['subscriptions', 'status'] })
      }
      return standing
    },
    gcTime: 0,
    refetchInterval: every(3000),
  })

/** Whether the signed-in user's record, by which the consoles open, knows of the decision too. */
const sessionKnows = ({ ids, status, isApproved }: ProviderApplication) =>
  authController.state.user?.organizations.some(
    one => ids.includes(one.id) && one.status.toUpperCase() === status && one.isApproved === isApproved,
  )

import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminReleaseRepository } from './admin-release-repository'

export const qualityReadinessQuery = () =>
  queryOptions({
    queryKey: ['admin', 'release', 'readiness'],
    queryFn: () => adminReleaseRepository.qualityReadiness(),
    ...freshFor(180),
  })

export const qualityRunsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'release', 'runs'],
    queryFn: () => adminReleaseRepository.qualityRuns(),
    ...freshFor(180),
  })

export const releaseChecklistQuery = () =>
  queryOptions({
    queryKey: ['admin', 'release', 'checklist'],
    queryFn: () => adminReleaseRepository.releaseChecklist(),
    ...freshFor(180),
  })

export const deploymentRunsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'release', 'deployments'],
    queryFn: () => adminReleaseRepository.deploymentRuns(),
    ...freshFor(180),
  })

/*
 * Wraps the three system reports as query options, all under a shared key prefix, so they can be
 * invalidated together or one by one.
 */
import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminHardeningRepository } from './admin-hardening-repository'

/**
 * The locale is part of the key, so a change of language loads its own list instead of showing the
 * cached one.
 */
export const systemModulesQuery = (locale: string) =>
  queryOptions({
    queryKey: ['admin', 'hardening', 'modules', locale],
    queryFn: () => adminHardeningRepository.systemModules(locale),
    ...freshFor(600),
  })

export const namingStandardReportQuery = () =>
  queryOptions({
    queryKey: ['admin', 'hardening', 'naming'],
    queryFn: () => adminHardeningRepository.namingStandardReport(),
    ...freshFor(180),
  })

export const systemHardeningOverviewQuery = () =>
  queryOptions({
    queryKey: ['admin', 'hardening', 'overview'],
    queryFn: () => adminHardeningRepository.systemHardeningOverview(),
    ...freshFor(180),
  })

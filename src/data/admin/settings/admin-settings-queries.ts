import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/data/query/query-client'
import { freshFor } from '../admin-requests'
import { adminSettingsRepository } from './admin-settings-repository'
import { readFeatureFlag } from './setting'

export const adminSettingsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'settings'],
    queryFn: () => adminSettingsRepository.settings(),
    ...freshFor(600),
  })

export const featureFlagsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'feature-flags'],
    queryFn: () => adminSettingsRepository.featureFlags(),
    ...freshFor(600),
  })

/** At once: until the list has loaded anew, the switch would stand as before and a press send the same again. */
export const showFlag = (key: string, enabled: boolean) =>
  queryClient.setQueryData(
    featureFlagsQuery().queryKey,
    flags => flags && [...flags.filter(flag => flag.key !== key), readFeatureFlag({ key, enabled })],
  )

export const localizationQuery = () =>
  queryOptions({
    queryKey: ['admin', 'localization'],
    queryFn: () => adminSettingsRepository.localization(),
    ...freshFor(600),
  })

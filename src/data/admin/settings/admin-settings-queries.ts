import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminSettingsRepository } from './admin-settings-repository'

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

export const localizationQuery = () =>
  queryOptions({
    queryKey: ['admin', 'localization'],
    queryFn: () => adminSettingsRepository.localization(),
    ...freshFor(600),
  })

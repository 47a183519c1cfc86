import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminAnalyticsRepository } from './admin-analytics-repository'

export const analyticsSnapshotsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'analytics', 'snapshots'],
    queryFn: () => adminAnalyticsRepository.analyticsSnapshots(),
    ...freshFor(120),
  })

export const revenueDailyQuery = () =>
  queryOptions({
    queryKey: ['admin', 'analytics', 'revenue'],
    queryFn: () => adminAnalyticsRepository.revenueDaily(),
    ...freshFor(120),
  })

export const enterpriseAnalyticsQuery = () =>
  queryOptions({
    queryKey: ['admin', 'analytics', 'enterprise'],
    queryFn: () => adminAnalyticsRepository.enterpriseAnalytics(),
    ...freshFor(120),
  })

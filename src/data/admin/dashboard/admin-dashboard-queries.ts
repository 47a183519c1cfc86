/*
 * Wraps the loading of the dashboard summary as query options, with its own cache key and
 * freshness setting.
 */
import { queryOptions } from '@tanstack/react-query'
import { freshFor } from '../admin-requests'
import { adminDashboardRepository } from './admin-dashboard-repository'

export const adminDashboardSummaryQuery = () =>
  queryOptions({
    queryKey: ['admin', 'dashboard'],
    queryFn: () => adminDashboardRepository.dashboardSummary(),
    ...freshFor(120),
  })

import { queryOptions } from '@tanstack/react-query'
import type { JsonMap } from '@/core/read/read'
import { freshFor } from '../admin-requests'
import { adminAuditRepository, filtersInUse } from './admin-audit-repository'

export const auditLogsQuery = (filters: JsonMap = {}) =>
  queryOptions({
    queryKey: ['admin', 'audit', filtersInUse(filters)],
    queryFn: () => adminAuditRepository.auditLogs(filters),
    ...freshFor(45),
  })

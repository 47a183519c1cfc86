import { queryOptions } from '@tanstack/react-query'
import type { JsonMap } from '@/core/read/read'
import { freshFor } from '../admin-requests'
import { adminAuditRepository, filtersInUse } from './admin-audit-repository'

/** The log page reads no more than the newest of them; the server has no search. */
export const auditLimit = 200

export const auditLogsQuery = (filters: JsonMap = {}) =>
  queryOptions({
    queryKey: ['admin', 'audit', filtersInUse(filters)],
    queryFn: () => adminAuditRepository.auditLogs(filters),
    ...freshFor(45),
  })

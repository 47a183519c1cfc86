import { queryOptions } from '@tanstack/react-query'
import { MerchantPermissionPolicy } from './permission-policy'
import { merchantTeamRepository as repository } from './team-repository'

export const merchantTeamQuery = () =>
  queryOptions({ queryKey: ['merchant-team', 'members'], queryFn: () => repository.getMerchantTeam() })

export const permissionOptionsQuery = () =>
  queryOptions({
    queryKey: ['merchant-team', 'permissions'],
    queryFn: async () => MerchantPermissionPolicy.normalizeOptions(await repository.getOrganizationPermissions()),
  })

export const storeAuditLogQuery = () =>
  queryOptions({ queryKey: ['merchant-team', 'audit-log'], queryFn: () => repository.getAuditLogs() })

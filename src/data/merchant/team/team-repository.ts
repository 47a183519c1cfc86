import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { distinct } from '@/core/read/records'
import { OrganizationManagementRepository } from '@/data/organizations/organizations-repository'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'
import { StoreAuditEntry } from './audit-entry'
import { MerchantPermissionOptionModel } from './permission-policy'
import { MerchantTeamMemberModel } from './team-member'
import type { MemberAspect, MemberValues } from './team-rules'

interface NewEmployee {
  displayName: string
  phone: string
  email: string
  memberRole: string
  permissions: readonly string[]
  /** None means all of them. */
  branchIds: readonly string[]
}

/** The team of the signed-in person's store. What every organisation does alike is left to the common repository. */
export class MerchantTeamRepository extends MerchantMarketRepository {
  private readonly organizations = new OrganizationManagementRepository(this.api)

  async getOrganizationPermissions() {
    const path = ApiEndpoints.organizationPermissions(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path)).map(MerchantPermissionOptionModel.fromMap)
  }

  async getMerchantTeam({ forceRefresh = false } = {}) {
    const path = ApiEndpoints.organizationInvitations(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path, { forceRefresh })).map(MerchantTeamMemberModel.fromMap)
  }

  async getAuditLogs() {
    const path = ApiEndpoints.organizationAuditLogs(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path, { queryParameters: { limit: 50 } })).map(StoreAuditEntry.fromMap)
  }

  async addEmployee(employee: NewEmployee) {
    const storeId = await this.requireMerchantOrganizationId()
    const branchIds = distinct(employee.branchIds)
    const body = {
      displayName: employee.displayName.trim(),
      phone: employee.phone.trim() || undefined,
      email: employee.email.trim() || undefined,
      memberRole: employee.memberRole.trim() || undefined,
      permissions: distinct(employee.permissions).sort(),
      allBranches: !branchIds.length,
      branchIds,
    }
    try {
      await this.organizations.addEmployee(storeId, body)
    } catch (error) {
      // Older servers know no roles and refuse the field.
      const refusesRole =
        error instanceof ApiException && error.statusCode === 400 && /role|property/i.test(error.message)
      if (!refusesRole || !body.memberRole) throw error
      await this.organizations.addEmployee(storeId, { ...body, memberRole: undefined })
    }
  }

  async removeMember(memberId: string) {
    await this.organizations.removeEmployee(await this.requireMerchantOrganizationId(), memberId)
  }

  async updateMemberStatus(memberId: string, status: string) {
    await this.organizations.updateEmployeeStatus(await this.requireMerchantOrganizationId(), memberId, status)
  }

  /**
   * One request for each of `aspects`; what went through before one fails stays saved. The others are not restated:
   * that would turn "all branches" into today's list. `read` gives the member as the server has it, and as it is to be;
   * it is asked for each try, so that no right comes back which a colleague has taken away. Gives the member as it is then.
   */
  async saveMember(id: string, aspects: ReadonlySet<MemberAspect>, read: () => Promise<MemberEdit>) {
    const organizationId = await this.requireMerchantOrganizationId()
    let latest = await read()
    const readAgain = async () => {
      latest = await read()
      return latest
    }
    if (aspects.has('rights')) {
      const data = async () => {
        const { member, wanted } = await readAgain()
        return { permissions: [...wanted.permissions].sort(), memberRole: roleToSend(member, wanted) || undefined }
      }
      await this.api.put(ApiEndpoints.organizationMemberPermissions(organizationId, id), { data })
    }
    if (aspects.has('branches')) {
      const data = async () => ({
        items: (await readAgain()).wanted.branches.map(grant => ({ ...grant, canView: true })),
      })
      await this.api.put(ApiEndpoints.organizationMemberBranchAccess(organizationId, id), { data })
    }
    const { member, wanted } = latest
    if (aspects.has('status')) await this.updateMemberStatus(id, wanted.status)
    const branchAccess = wanted.branches.map(grant => ({
      ...member.branchAccess.find(one => one.branchId === grant.branchId),
      ...grant,
    }))
    return MerchantTeamMemberModel.fromMap({ ...member, ...wanted, role: roleToSend(member, wanted), branchAccess })
  }
}

interface MemberEdit {
  member: MerchantTeamMemberModel
  wanted: MemberValues
}

/** The server's own spelling, as long as it is the same role. */
const roleToSend = (member: MerchantTeamMemberModel, { role }: MemberValues) =>
  (role === member.statedRole ? member.serverRole : role).trim()

export const merchantTeamRepository = new MerchantTeamRepository(apiClient)

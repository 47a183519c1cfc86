import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { type Latest, latest, nothingLeft } from '@/core/http/body'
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

interface BranchAccess {
  branchId: string
  canView: boolean
  canManage: boolean
}

/** The team of the signed-in person's store. What every organisation does alike is left to the common repository. */
export class MerchantTeamRepository extends MerchantMarketRepository {
  private readonly organizations = new OrganizationManagementRepository(this.api)

  async getOrganizationPermissions() {
    const path = ApiEndpoints.organizationPermissions(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path)).map(MerchantPermissionOptionModel.fromMap)
  }

  async getMerchantTeam() {
    const path = ApiEndpoints.organizationInvitations(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path)).map(MerchantTeamMemberModel.fromMap)
  }

  async getAuditLogs() {
    const path = ApiEndpoints.organizationAuditLogs(await this.requireMerchantOrganizationId())
    return listOf(await this.api.get(path, { queryParameters: { limit: 50 } })).map(StoreAuditEntry.fromMap)
  }

  async addEmployee({ displayName, phone, email, memberRole, permissions, branchIds, ...rest }: NewEmployee) {
    const storeId = await this.requireMerchantOrganizationId()
    const body = {
      ...nothingLeft(rest),
      displayName: displayName.trim(),
      phone: phone.trim() || undefined,
      email: email.trim() || undefined,
      memberRole: memberRole.trim() || undefined,
      permissions: distinct(permissions).sort(),
      allBranches: !branchIds.length,
      branchIds: distinct(branchIds),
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

  async updateMemberBranchAccess(memberId: string, items: Latest<readonly BranchAccess[]>) {
    const path = ApiEndpoints.organizationMemberBranchAccess(await this.requireMerchantOrganizationId(), memberId)
    await this.api.put(path, { data: async () => ({ items: await latest(items) }) })
  }

  async updateMemberPermissions(memberId: string, permissions: Latest<readonly string[]>, role: Latest<string>) {
    const path = ApiEndpoints.organizationMemberPermissions(await this.requireMerchantOrganizationId(), memberId)
    const data = async () => ({
      permissions: await latest(permissions),
      memberRole: (await latest(role)).trim() || undefined,
    })
    await this.api.put(path, { data })
  }

  /**
   * One request for each of `aspects`; what went through before one fails stays saved. The others are not restated:
   * that would turn "all branches" into today's list. `read` gives the member as the server has it, and as it is to be;
   * it is asked for each try, so that no right comes back which a colleague has taken away. Gives the member as it is then.
   */
  async saveMember(id: string, aspects: ReadonlySet<MemberAspect>, read: () => Promise<MemberEdit>) {
    let edit = await read()
    const readAgain = async () => {
      edit = await read()
      return edit.wanted
    }
    if (aspects.has('rights')) {
      const permissions = async () => [...(await readAgain()).permissions].sort()
      await this.updateMemberPermissions(id, permissions, async () => roleToSend(edit))
    }
    if (aspects.has('branches')) {
      const grants = async () => (await readAgain()).branches.map(grant => ({ ...grant, canView: true }))
      await this.updateMemberBranchAccess(id, grants)
    }
    const { member, wanted } = edit
    if (aspects.has('status')) await this.updateMemberStatus(id, wanted.status)
    const branchAccess = wanted.branches.map(grant => ({
      ...member.branchAccess.find(one => one.branchId === grant.branchId),
      ...grant,
    }))
    return MerchantTeamMemberModel.fromMap({ ...member, ...wanted, role: roleToSend(edit), branchAccess })
  }
}

interface MemberEdit {
  member: MerchantTeamMemberModel
  wanted: MemberValues
}

/** The server's own spelling, as long as it is the same role. */
const roleToSend = ({ member, wanted: { role } }: MemberEdit) =>
  (role === member.statedRole ? member.serverRole : role).trim()

export const merchantTeamRepository = new MerchantTeamRepository(apiClient)

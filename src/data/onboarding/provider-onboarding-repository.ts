import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { firstText, isMap, type JsonMap, toMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { DayHours } from '@/core/time/week-hours'
import { hasOpenRequest, ProviderApplication } from './provider-application'

export interface NewOrganization {
  displayName: string
  legalName: string
  primaryPhone: string
}

export interface FirstBranch {
  branchName: string
  cityId: number
  districtId: number | null
  addressLine1: string
  phone: string
}

export interface MerchantProfile {
  businessCategoryCode: string
  minOrderAmount: number
}

export interface WorkshopProfile {
  serviceModeCode: string
  acceptsDiagnosis: boolean
  acceptsInstallation: boolean
  defaultDiagnosisFee: number
}

export interface BankAccount {
  bankName: string
  accountName: string
  accountNumber: string
  iban: string | null
}

export interface VerificationDocument {
  documentType: string
  fileName: string
  fileUrl: string
}

/** What the wizard of a new provider reads and writes. */
export class ProviderOnboardingRepository {
  constructor(private readonly api: ApiClient) {}

  async getMyOrganizations() {
    return rowsOf(await this.api.get(ApiEndpoints.myOrganizations)).map(ProviderApplication.fromMap)
  }

  async getOrganizationDetail(organizationId: string) {
    return ProviderApplication.fromMap(recordIn(await this.api.get(ApiEndpoints.organizationDetail(organizationId))))
  }

  /** Gives the new organisation's identifier. */
  async createOrganization(organizationType: string, organization: NewOrganization) {
    const data = { organizationType, ...organization }
    return writeOrConfirm(
      async () => firstText(recordIn(await this.api.post(ApiEndpoints.organizations, { data })), 'id'),
      // Whoever has one gets no form for a second.
      async () => (await this.getMyOrganizations()).find(one => one.type === organizationType)?.id,
    )
  }

  async createBranch({ id, type }: ProviderApplication, branch: FirstBranch) {
    const isWorkshop = type === 'WORKSHOP'
    const data = {
      ...branch,
      areaId: null,
      supportsPickup: !isWorkshop,
      supportsDelivery: true,
      supportsInstallation: isWorkshop,
      supportsMobileService: isWorkshop,
      isHeadOffice: true,
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.organizationBranches(id), { data }),
      async () => (await this.getOrganizationDetail(id)).branchesCount > 0,
    )
  }

  async saveMerchantProfile(organizationId: string, profile: MerchantProfile) {
    // A step that is taken again after a refusal leaves alone what the store has set since.
    const held = (await this.getOrganizationDetail(organizationId)).merchantProfile
    const data = {
      ...profile,
      averagePreparationMinutes: held?.averagePreparationMinutes ?? null,
      warrantyPolicyText: held?.warrantyPolicyText ?? null,
      returnPolicyText: held?.returnPolicyText ?? null,
      deliveryPolicyText: held?.deliveryPolicyText ?? null,
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.organizationMerchantProfile(organizationId), { data }),
      async () => holds((await this.getOrganizationDetail(organizationId)).merchantProfile, profile),
    )
  }

  async saveWorkshopProfile(organizationId: string, profile: WorkshopProfile) {
    const held = (await this.getOrganizationDetail(organizationId)).workshopProfile
    const data = {
      ...profile,
      capacityPerDay: held?.capacityPerDay ?? null,
      supportsEmergencyService: held?.supportsEmergencyService ?? false,
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.organizationWorkshopProfile(organizationId), { data }),
      async () => holds((await this.getOrganizationDetail(organizationId)).workshopProfile, profile),
    )
  }

  async createBankAccount(organizationId: string, account: BankAccount) {
    const data = { ...account, isPrimary: true }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.organizationBankAccounts(organizationId), { data }),
      async () => (await this.getOrganizationDetail(organizationId)).hasBankAccount,
    )
  }

  async saveBusinessHours(organizationId: string, week: readonly DayHours[]) {
    const items = week.map(day => (day.isClosed ? { ...day, openTime: null, closeTime: null } : day))
    await this.api.put(ApiEndpoints.organizationBusinessHours(organizationId), { data: { items } })
  }

  /** Gives the new request's identifier. */
  async submitVerificationRequest(organizationId: string, notes: string | null) {
    const path = ApiEndpoints.organizationVerificationRequests(organizationId)
    return writeOrConfirm(
      async () => firstText(recordIn(await this.api.post(path, { data: { notes } })), 'id'),
      // No new one is made while another is open.
      async () => {
        const application = await this.getOrganizationDetail(organizationId)
        return hasOpenRequest(application) && application.verificationRequestId
      },
    )
  }

  async addVerificationDocument(
    { id, requestId }: { id: string; requestId: string },
    document: VerificationDocument,
    notes: string | null,
  ) {
    const data = { ...document, mimeType: null, notes }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.verificationRequestDocuments(requestId), { data }),
      async () => (await this.getOrganizationDetail(id)).documentUrls.includes(document.fileUrl),
    )
  }
}

/** Whether the profile stands as it was sent. */
const holds = (profile: JsonMap | null, sent: object) =>
  Object.entries(sent).every(([name, value]) => profile?.[name] === value)

function recordIn(reply: ApiResponse) {
  const { data } = toMap(reply.data)
  if (!isMap(data)) throw new Error('تعذر قراءة بيانات المنشأة')
  return data
}

export const providerOnboardingRepository = new ProviderOnboardingRepository(apiClient)

import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { rowsOf } from '@/core/http/reply'
import { firstText, isMap, toMap } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { DayHours } from '@/core/time/week-hours'
import { changedFields, wholeRecord } from '@/data/edits'
import { isSameBranch } from '@/data/organizations/store-bodies'
import { hasOpenRequest, ProviderApplication, weekOf } from './provider-application'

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

export type Week = readonly DayHours[]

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

  async createOrganization(organizationType: string, organization: NewOrganization) {
    const data = { organizationType, ...organization }
    await createNew(
      () => this.api.post(ApiEndpoints.organizations, { data }),
      () => this.getMyOrganizations(),
      one => one.type === organizationType && one.displayName === organization.displayName,
      one => one.displayName,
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
    await createNew(
      () => this.api.post(ApiEndpoints.organizationBranches(id), { data }),
      async () => (await this.getOrganizationDetail(id)).branches,
      one => isSameBranch(one, data),
      one => one.branchName,
    )
  }

  async saveMerchantProfile(organizationId: string, changes: Partial<MerchantProfile>) {
    const path = ApiEndpoints.organizationMerchantProfile(organizationId)
    await this.saveProfile(path, changes, async () => {
      const { merchantProfile: held } = await this.getOrganizationDetail(organizationId)
      return {
        businessCategoryCode: held?.businessCategoryCode ?? '',
        minOrderAmount: held?.minOrderAmount ?? 0,
        averagePreparationMinutes: held?.averagePreparationMinutes ?? null,
        warrantyPolicyText: held?.warrantyPolicyText ?? null,
        returnPolicyText: held?.returnPolicyText ?? null,
        deliveryPolicyText: held?.deliveryPolicyText ?? null,
      }
    })
  }

  async saveWorkshopProfile(organizationId: string, changes: Partial<WorkshopProfile>) {
    const path = ApiEndpoints.organizationWorkshopProfile(organizationId)
    await this.saveProfile(path, changes, async () => {
      const { workshopProfile: held } = await this.getOrganizationDetail(organizationId)
      return {
        serviceModeCode: held?.serviceModeCode ?? '',
        defaultDiagnosisFee: held?.defaultDiagnosisFee ?? 0,
        acceptsDiagnosis: held?.acceptsDiagnosis ?? true,
        acceptsInstallation: held?.acceptsInstallation ?? true,
        capacityPerDay: held?.capacityPerDay ?? null,
        supportsEmergencyService: held?.supportsEmergencyService ?? false,
      }
    })
  }

  /** A step that is taken again after a refusal leaves alone what has been set since. */
  private async saveProfile<Profile extends object>(
    path: string,
    changes: Partial<Profile>,
    read: () => Promise<Profile>,
  ) {
    const names = (Object.keys(changes) as (keyof Profile)[]).filter(name => changes[name] !== undefined)
    await writeOrConfirm(
      () => this.api.post(path, { data: wholeRecord(read, changes as Profile, names) }),
      async () => {
        const held = await read()
        return names.every(name => held[name] === changes[name])
      },
    )
  }

  async createBankAccount(organizationId: string, account: BankAccount) {
    const data = { ...account, isPrimary: true }
    const path = ApiEndpoints.organizationBankAccounts(organizationId)
    await createNew(
      () => this.api.post(path, { data }),
      async () =>
        rowsOf(await this.api.get(path)).map(row => ({
          id: firstText(row, 'id'),
          bankName: firstText(row, 'bank_name'),
          accountName: firstText(row, 'account_name'),
          accountNumber: firstText(row, 'account_number'),
          iban: firstText(row, 'iban') || null,
        })),
      ({ id, ...held }) => !Object.keys(changedFields(held, { ...account })).length,
      one => `${one.bankName} ${one.accountNumber}`,
    )
  }

  /** A function is asked for each try, with the week as it is held at that moment. */
  async saveBusinessHours(organizationId: string, week: Week | ((held: Week) => Week)) {
    const data = async () => {
      const days = typeof week === 'function' ? week(weekOf(await this.getOrganizationDetail(organizationId))) : week
      return { items: days.map(day => (day.isClosed ? { ...day, openTime: null, closeTime: null } : day)) }
    }
    await this.api.put(ApiEndpoints.organizationBusinessHours(organizationId), { data })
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
      async () =>
        (await this.getOrganizationDetail(id)).documents.some(
          ({ fileUrl, documentType }) =>
            fileUrl === document.fileUrl && (!documentType || documentType === document.documentType),
        ),
    )
  }
}

function recordIn(reply: ApiResponse) {
  const { data } = toMap(reply.data)
  if (!isMap(data)) throw new Error('تعذر قراءة بيانات المنشأة')
  return data
}

export const providerOnboardingRepository = new ProviderOnboardingRepository(apiClient)

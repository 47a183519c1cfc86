import { parseTypedNumber } from '@/core/format/number'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import type { JsonMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken, wholeRecord } from '@/data/edits'
import type { MerchantOrganizationModel } from '../organizations/models/organization'
import { OrganizationManagementRepository } from '../organizations/organizations-repository'
import { plainPhone } from './operations/readers'

export type ProfileValues = ReturnType<typeof profileValues>

export const profileValues = ({ workshopProfile: profile, ...workshop }: MerchantOrganizationModel) => ({
  displayName: workshop.displayName,
  legalName: workshop.legalName ?? '',
  primaryPhone: workshop.primaryPhone ?? '',
  email: workshop.contactEmail ?? '',
  description: workshop.description,
  websiteUrl: workshop.websiteUrl ?? '',
  logoUrl: workshop.logoUrl ?? '',
  serviceModeCode: profile?.serviceModeCode || 'IN_WORKSHOP',
  capacityPerDay: String(profile?.capacityPerDay ?? ''),
  defaultDiagnosisFee: String(profile?.defaultDiagnosisFee ?? ''),
  acceptsDiagnosis: profile?.acceptsDiagnosis ?? true,
  acceptsInstallation: profile?.acceptsInstallation ?? true,
  supportsEmergencyService: profile?.supportsEmergencyService ?? false,
})

function bodiesOf({ serviceModeCode, acceptsDiagnosis, acceptsInstallation, ...values }: ProfileValues) {
  const { supportsEmergencyService, capacityPerDay, defaultDiagnosisFee, ...identity } = values
  const { displayName, legalName, primaryPhone, email, description, websiteUrl, logoUrl, ...rest } = identity
  return {
    identity: {
      ...nothingLeft(rest),
      displayName: displayName.trim(),
      legalName: legalName.trim(),
      primaryPhone: normalizeDigits(primaryPhone),
      email: email.trim(),
      description: description.trim(),
      websiteUrl: websiteUrl.trim(),
      logoUrl: logoUrl.trim(),
    },
    operation: {
      serviceModeCode,
      acceptsDiagnosis,
      acceptsInstallation,
      capacityPerDay: parseTypedNumber(capacityPerDay),
      supportsEmergencyService,
      defaultDiagnosisFee: parseTypedNumber(defaultDiagnosisFee),
    },
  }
}

const identityOf = (values: ProfileValues) => bodiesOf(values).identity
const operationOf = (values: ProfileValues) => bodiesOf(values).operation

const only = <Body extends object>(body: Body, names: readonly string[]): JsonMap =>
  Object.fromEntries(Object.entries(body).filter(([name]) => names.includes(name)))

/** What a workshop says of itself, and how it works. */
export class WorkshopProfileRepository {
  private readonly organizations: OrganizationManagementRepository

  constructor(private readonly api: ApiClient) {
    this.organizations = new OrganizationManagementRepository(api)
  }

  async save(shown: MerchantOrganizationModel, edited: ProfileValues, changed: readonly (keyof ProfileValues)[]) {
    const read = async () => profileValues(await this.organizations.organization(shown.id))

    const identity = only(identityOf(edited), changed)
    const told = (body: JsonMap) => ({ ...body, primaryPhone: plainPhone(body.primaryPhone) })
    if (Object.keys(identity).length)
      await writeOrConfirm(
        () => this.api.patch(ApiEndpoints.organizationDetail(shown.id), { data: identity }),
        async () => hasTaken(told(identityOf(await read())), told(identity), told(identityOf(profileValues(shown)))),
      )

    const operation = only(operationOf(edited), changed)
    const names = Object.keys(operation) as (keyof ReturnType<typeof operationOf>)[]
    if (!names.length) return
    // The server wants every field of these. An amount that nobody has set is not sent.
    const toBody = (body: ReturnType<typeof operationOf>) =>
      Object.fromEntries(Object.entries(body).filter(([name, value]) => value !== null || name in operation))
    const whole = wholeRecord(async () => operationOf(await read()), operationOf(edited), names, { toBody })
    await this.organizations.updateWorkshopProfile(shown.id, operation, whole)
  }
}

export const workshopProfileRepository = new WorkshopProfileRepository(apiClient)

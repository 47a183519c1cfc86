import type { Person } from '../../seed/people'
import { membershipsOf, newOrganization, type Organization, organizations } from '../../seed/providers/organizations'
import { invalid, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import { refreshRoles } from './members'
import { amountIn, copyFlags, copyTexts, type Sent } from './sent'

/** A draft without branches, owned by this person. */
export function foundOrganization(world: World, owner: Person, sent: Sent) {
  const type =
    (['MERCHANT', 'WORKSHOP', 'WAREHOUSE'] as const).find(one => one === sent.organizationType) ??
    invalid('اختر نوع المنشأة')
  if (membershipsOf(world, owner.id).length) refuse(409, 'ORGANIZATION_EXISTS', 'حسابك مرتبط بمنشأة بالفعل')
  const organization = newOrganization(world, nextId(world), type, owner.id)
  changeOrganization(organization, { displayName: '', ...sent })
  organizations(world).push(organization)
  refreshRoles(world, owner)
  return organization
}

export function changeOrganization(organization: Organization, sent: Sent) {
  if ('displayName' in sent) organization.name = textOf(sent.displayName) || invalid('أدخل اسم المنشأة')
  if ('primaryPhone' in sent) organization.phone = textOf(sent.primaryPhone)
  if ('contactEmail' in sent) organization.email = textOf(sent.contactEmail)
  copyTexts(organization, sent, 'description', 'legalName', 'email', 'whatsappPhone', 'commercialRegistration')
  copyTexts(organization, sent, 'logoUrl', 'coverUrl', 'websiteUrl', 'vacationMessage')
  copyFlags(organization, sent, 'isVacationMode')
}

export function changeMerchantProfile(organization: Organization, sent: Sent) {
  const profile = organization.merchantProfile
  const preparationMinutes = amountIn(sent, 'averagePreparationMinutes', organization.preparationMinutes)
  profile.minOrderAmount = amountIn(sent, 'minOrderAmount', profile.minOrderAmount)
  organization.preparationMinutes = preparationMinutes
  copyTexts(profile, sent, 'businessCategoryCode', 'warrantyPolicyText', 'returnPolicyText', 'deliveryPolicyText')
}

export function changeWorkshopProfile(organization: Organization, sent: Sent) {
  const profile = organization.workshopProfile
  const capacityPerDay = amountIn(sent, 'capacityPerDay', organization.capacityPerDay)
  profile.defaultDiagnosisFee = amountIn(sent, 'defaultDiagnosisFee', profile.defaultDiagnosisFee)
  organization.capacityPerDay = capacityPerDay
  copyTexts(profile, sent, 'serviceModeCode')
  copyFlags(profile, sent, 'acceptsDiagnosis', 'acceptsInstallation', 'supportsEmergencyService')
}

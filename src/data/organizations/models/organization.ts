import {
  first,
  firstCode,
  firstMaps,
  firstRead,
  firstText,
  firstTruth,
  firstWhole,
  givenText,
  isMap,
  type JsonMap,
  toDate,
  toNumber,
} from '@/core/read/read'
import { isReallyTrue, optionalText } from '@/core/read/records'
import { MerchantBranchModel } from './branch'

const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : null)

function readMerchantProfile(profile: JsonMap) {
  return {
    businessCategoryCode: optionalText(profile, 'business_category_code'),
    averagePreparationMinutes: firstWhole(profile, 'average_preparation_minutes'),
    warrantyPolicyText: optionalText(profile, 'warranty_policy_text'),
    returnPolicyText: optionalText(profile, 'return_policy_text'),
    deliveryPolicyText: optionalText(profile, 'delivery_policy_text'),
    minOrderAmount: toNumber(first(profile, 'min_order_amount')),
  }
}

/** What the server leaves out stays null: the forms have their own defaults. */
function readWorkshopProfile(profile: JsonMap) {
  return {
    serviceModeCode: firstText(profile, 'service_mode_code'),
    capacityPerDay: firstWhole(profile, 'capacity_per_day'),
    defaultDiagnosisFee: toNumber(first(profile, 'default_diagnosis_fee')),
    acceptsDiagnosis: firstTruth(profile, 'accepts_diagnosis'),
    acceptsInstallation: firstTruth(profile, 'accepts_installation'),
    supportsEmergencyService: firstTruth(profile, 'supports_emergency_service'),
  }
}

export type MerchantVerificationSummaryModel = ReturnType<typeof readVerification>

function readVerification(request: JsonMap) {
  return {
    id: givenText(request, 'id', 'request_id'),
    status: givenText(request, 'status', 'verification_status'),
    notes: optionalText(request, 'notes'),
    reviewSummary: optionalText(request, 'review_summary', 'admin_note'),
    submittedAt: toDate(first(request, 'submitted_at', 'created_at')),
    reviewedAt: toDate(first(request, 'reviewed_at', 'updated_at')),
    attachmentsCount:
      lengthOf(first(request, 'documents', 'verification_documents', 'attachments')) ??
      firstWhole(request, 'documents_count', 'attachments_count') ??
      0,
  }
}

export const MerchantVerificationSummaryModel = { fromMap: readVerification }

/** A store, and in the same shape a workshop or a warehouse. */
export type MerchantOrganizationModel = ReturnType<typeof readOrganization>

function readOrganization(map: JsonMap) {
  const merchantProfile = first(map, 'merchant_profile')
  const workshopProfile = first(map, 'workshop_profile')
  const organization = {
    id: givenText(map, 'id'),
    publicId: firstText(map, 'public_id'),
    organizationType: firstCode(map, 'organization_type'),
    /** The signed-in person's post in it; only the list of their own organisations tells it. */
    memberRole: firstText(map, 'member_role'),
    displayName: givenText(map, 'display_name', 'name', 'legal_name'),
    description: firstText(map, 'description'),
    membersCount: firstWhole(map, 'members_count') ?? 0,
    primaryPhone: optionalText(map, 'primary_phone', 'phone'),
    commercialRegistration: optionalText(map, 'commercial_registration'),
    legalName: optionalText(map, 'legal_name'),
    logoUrl: optionalText(map, 'logo_url'),
    coverUrl: optionalText(map, 'cover_url'),
    websiteUrl: optionalText(map, 'website_url'),
    contactEmail: optionalText(map, 'contact_email', 'email'),
    whatsappPhone: optionalText(map, 'whatsapp_phone'),
    vacationMessage: optionalText(map, 'vacation_message'),
    status: givenText(map, 'status', 'verification_status'),
    isVerified: isReallyTrue(map, 'is_verified'),
    isVacationMode: isReallyTrue(map, 'is_vacation_mode'),
    merchantProfile: isMap(merchantProfile) ? readMerchantProfile(merchantProfile) : null,
    workshopProfile: isMap(workshopProfile) ? readWorkshopProfile(workshopProfile) : null,
    bankAccountsCount: firstRead(map, ['bank_accounts'], lengthOf) ?? firstWhole(map, 'bank_accounts_count') ?? 0,
    branches: firstMaps(map, 'branches').map(MerchantBranchModel.fromMap),
    verificationRequests: firstMaps(map, 'verification_requests').map(readVerification),
  }
  const { branches, merchantProfile: policies } = organization
  const tenChecks = [
    organization.displayName.trim(),
    organization.primaryPhone?.trim(),
    organization.commercialRegistration?.trim(),
    organization.isVerified,
    branches.length,
    branches.some(branch => branch.businessHours.length),
    policies?.returnPolicyText?.trim(),
    policies?.deliveryPolicyText?.trim(),
    policies?.warrantyPolicyText?.trim(),
    organization.bankAccountsCount > 0,
  ]
  return { ...organization, completionPercent: tenChecks.filter(Boolean).length * 10 }
}

export const MerchantOrganizationModel = { fromMap: readOrganization }

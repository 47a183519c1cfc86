import {
  first,
  firstCode,
  firstMaps,
  firstRead,
  firstText,
  firstTruth,
  firstWhole,
  isMap,
  type JsonMap,
  toDate,
  toNumber,
  toText,
} from '@/core/read/read'
import { isReallyTrue } from '@/core/read/records'
import { MerchantBranchModel } from './branch'

const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : null)

/** Null where the store never had one; an emptied one is empty. */
function policyIn(profile: JsonMap, key: string) {
  const text = first(profile, key)
  return text === undefined ? null : toText(text)
}

function readMerchantProfile(profile: JsonMap) {
  return {
    businessCategoryCode: firstText(profile, 'business_category_code') || null,
    averagePreparationMinutes: firstWhole(profile, 'average_preparation_minutes'),
    warrantyPolicyText: policyIn(profile, 'warranty_policy_text'),
    returnPolicyText: policyIn(profile, 'return_policy_text'),
    deliveryPolicyText: policyIn(profile, 'delivery_policy_text'),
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
    id: firstText(request, 'id', 'request_id'),
    status: firstText(request, 'status', 'verification_status'),
    notes: firstText(request, 'notes') || null,
    reviewSummary: toText(first(request, 'review_summary', 'admin_note')) || null,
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
    id: firstText(map, 'id'),
    publicId: firstText(map, 'public_id'),
    organizationType: firstCode(map, 'organization_type'),
    /** The signed-in person's post in it; only the list of their own organisations tells it. */
    memberRole: firstText(map, 'member_role'),
    displayName: toText(first(map, 'display_name', 'name', 'legal_name')),
    description: firstText(map, 'description'),
    membersCount: firstWhole(map, 'members_count') ?? 0,
    primaryPhone: firstText(map, 'primary_phone', 'phone') || null,
    commercialRegistration: firstText(map, 'commercial_registration') || null,
    legalName: firstText(map, 'legal_name') || null,
    logoUrl: firstText(map, 'logo_url') || null,
    coverUrl: firstText(map, 'cover_url') || null,
    websiteUrl: firstText(map, 'website_url') || null,
    contactEmail: firstText(map, 'contact_email', 'email') || null,
    whatsappPhone: firstText(map, 'whatsapp_phone') || null,
    vacationMessage: firstText(map, 'vacation_message') || null,
    status: firstText(map, 'status', 'verification_status'),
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

import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { orEmptied } from '@/data/edits'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { toBase64 } from '@/platform/base64'
import type { PickedFile } from '@/platform/pick-files'
import type { AdminUser } from './admin-user'

/** The kinds of account that can be made, each with the role it starts on. */
export const accountKinds = {
  CUSTOMER: { label: 'عميل', role: 'customer' },
  EMPLOYEE: { label: 'موظف متجر/ورشة', role: 'merchant_staff' },
  MERCHANT: { label: 'تاجر + اشتراك', role: 'merchant' },
  WORKSHOP: { label: 'ورشة + اشتراك', role: 'workshop' },
}

export type AccountKind = keyof typeof accountKinds

export const isProviderKind = (kind: AccountKind) => kind === 'MERCHANT' || kind === 'WORKSHOP'

const kindOfSegment: Record<string, AccountKind> = {
  merchants: 'MERCHANT',
  workshops: 'WORKSHOP',
  merchantStaff: 'EMPLOYEE',
}

/** Asked for with a new account alone. */
const application = {
  organizationId: '',
  branchId: '',
  organizationName: '',
  planId: '',
  subscriptionAmount: 0,
  billingPeriod: '',
  proofReference: '',
  proof: null as PickedFile | null,
  documents: [] as PickedFile[],
}

export const userFormOf = (user?: AdminUser) => ({
  kind: kindOfSegment[user?.segment ?? ''] ?? 'CUSTOMER',
  phone: user?.phone ?? '',
  name: user?.name ?? '',
  email: user?.email ?? '',
  status: user?.status || 'ACTIVE',
  roles: user?.roles ?? [accountKinds.CUSTOMER.role],
  ...application,
})

export type UserForm = ReturnType<typeof userFormOf>

export const planIdOf = (plan: SubscriptionPlanModel) => plan.id || String(plan.numericId)

export const plansFor = (kind: AccountKind, plans: readonly SubscriptionPlanModel[]) =>
  plans.filter(plan => plan.targetType === kind || plan.targetType === 'BOTH')

const mimeTypes: Record<string, string> = { pdf: 'application/pdf', png: 'image/png', webp: 'image/webp' }

const documentOf = (file: PickedFile, documentType: string, notes: string) => ({
  fileName: file.name,
  mimeType: mimeTypes[file.name.toLowerCase().split('.').at(-1) ?? ''] ?? 'image/jpeg',
  fileContentBase64: toBase64(file.bytes),
  sizeBytes: file.bytes.length,
  documentType,
  notes,
})

/** The chosen plan with what is sent of it: after a reload the form is sent before the plans are there. */
export const chosenPlan = (plan?: SubscriptionPlanModel) => ({
  planId: plan ? planIdOf(plan) : '',
  subscriptionAmount: plan?.priceAmount ?? 0,
  billingPeriod: plan?.billingPeriod ?? '',
})

/** Only what the form shows for the chosen kind goes out, whatever was chosen before under another. */
export function newUserPayload(form: UserForm) {
  const { kind, name, email, status, roles, organizationId, branchId, ...application } = form
  const { phone: typedPhone, organizationName, planId, subscriptionAmount, billingPeriod, ...papers } = application
  const { proofReference, proof, documents, ...rest } = papers
  const phone = normalizeDigits(typedPhone).trim()
  return {
    ...nothingLeft(rest),
    phone,
    displayName: name.trim(),
    email: email.trim(),
    status,
    locale: 'ar',
    roles,
    accountKind: kind,
    ...(kind !== 'CUSTOMER' && { organizationId, branchId }),
    ...(isProviderKind(kind) && {
      organizationType: kind,
      organizationName: organizationName.trim(),
      organizationPhone: phone,
      ...(planId && { planId, subscriptionAmount, billingPeriod }),
      proofReference: proofReference.trim(),
      paymentProof: proof && documentOf(proof, 'BANK_PROOF', 'Subscription payment proof uploaded by admin'),
      verificationDocuments: documents.length
        ? documents.map(file => documentOf(file, 'OTHER', 'Verification document uploaded by admin'))
        : null,
    }),
  }
}

/** Only what was changed. Roles replace those that the account has. */
export function editedUserPayload(changes: Partial<Omit<UserForm, 'kind' | keyof typeof application>>) {
  const { phone, name, email, status, roles, ...rest } = changes
  return {
    ...nothingLeft(rest),
    phone: phone && normalizeDigits(phone),
    displayName: orEmptied(name),
    email: orEmptied(email),
    status,
    roles,
  }
}

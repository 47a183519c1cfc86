import { ApiException } from '@/core/http/api-exception'
import { toCode } from '@/core/read/read'
import type {
  MerchantOrganizationModel,
  MerchantVerificationSummaryModel,
} from '@/data/organizations/models/organization'
import { verificationStatus } from '@/data/organizations/verification-labels'
import type { MerchantVerificationRequestModel } from './verification-request'

export interface VerificationBundle {
  organization: MerchantOrganizationModel
  summary: MerchantVerificationSummaryModel | null
  request: MerchantVerificationRequestModel | null
  /** The request's documents and history were read. */
  hasDetails: boolean
}

export function latestSummary(summaries: readonly MerchantVerificationSummaryModel[]) {
  const timeOf = (one: MerchantVerificationSummaryModel) => (one.reviewedAt ?? one.submittedAt)?.getTime() ?? 0
  return [...summaries].sort((one, other) => timeOf(other) - timeOf(one)).at(0) ?? null
}

/** A suspension of the store outranks the approval that its request still shows. */
export function currentStatus({ request, summary, organization }: VerificationBundle) {
  const ofStore = verificationStatus(organization.status)
  return ofStore.normalized === 'SUSPENDED' ? ofStore : verificationStatus((request ?? summary ?? organization).status)
}

function hasDocument({ request, summary, hasDetails }: VerificationBundle, type: string) {
  if (request && hasDetails) return request.documents.some(document => toCode(document.documentType) === type)
  return Boolean(summary?.attachmentsCount) && type !== 'NATIONAL_ID'
}

const ownerIdentity = 'هوية المالك'

export function readinessItems(bundle: VerificationBundle) {
  const { displayName, primaryPhone, commercialRegistration, bankAccountsCount, branches, merchantProfile } =
    bundle.organization
  const [name, phone, registration] = [displayName, primaryPhone, commercialRegistration].map(text => text?.trim())
  const [identity, front] = [hasDocument(bundle, 'NATIONAL_ID'), hasDocument(bundle, 'STORE_FRONT')]
  const hasHours = branches.some(branch => branch.businessHours.length)
  const policies = [
    merchantProfile?.warrantyPolicyText,
    merchantProfile?.returnPolicyText,
    merchantProfile?.deliveryPolicyText,
  ]
  const item = (title: string, done: unknown, detail: string, required = true) => ({
    title,
    detail,
    done: Boolean(done),
    required,
  })
  return [
    item('اسم المتجر', name, name || 'أضف اسم المتجر في ملف المتجر'),
    item('بيانات التواصل', phone, phone || 'أضف رقم هاتف المتجر'),
    item(
      'السجل التجاري',
      registration || hasDocument(bundle, 'COMMERCIAL_REGISTRATION'),
      registration || 'أدخل رقم السجل التجاري أو ارفع مستنده',
    ),
    item(ownerIdentity, identity, identity ? 'تمت إضافة مستند هوية المالك' : 'ارفع صورة الهوية أو وثيقة إثبات المالك'),
    item(
      'الحساب البنكي',
      bankAccountsCount || hasDocument(bundle, 'BANK_PROOF'),
      bankAccountsCount ? `عدد الحسابات: ${bankAccountsCount}` : 'أضف حسابًا بنكيًا لاستلام المستحقات',
    ),
    item(
      'فرع نشط',
      branches.some(branch => branch.isActive),
      branches.length ? `الفروع المسجلة: ${branches.length}` : 'أضف فرعًا واحدًا على الأقل',
    ),
    item(
      'ساعات العمل',
      hasHours,
      hasHours ? 'تم تحديد ساعات العمل لأحد الفروع' : 'أضف ساعات العمل حتى يعرف العميل أوقات الخدمة',
      false,
    ),
    item(
      'سياسات البيع والخدمة',
      policies.every(text => text?.trim()),
      'الضمان والاسترجاع والتوصيل',
      false,
    ),
    item(
      'مستند واجهة المتجر',
      front,
      front ? 'تمت إضافة صورة واجهة المتجر' : 'مستند اختياري يساعد الإدارة في المراجعة',
      false,
    ),
  ]
}

export function showSubmitPanel(bundle: VerificationBundle) {
  const { normalized } = currentStatus(bundle)
  if (bundle.organization.isVerified || normalized === 'APPROVED') return false
  return !bundle.request || ['REJECTED', 'CANCELLED', 'DRAFT'].includes(normalized)
}

/** A request that has been decided takes no more documents. */
export const takesMoreDocuments = (bundle: VerificationBundle) =>
  bundle.request !== null &&
  !['APPROVED', 'REJECTED', 'SUSPENDED', 'CANCELLED'].includes(currentStatus(bundle).normalized)

/** Empty when the request may be sent. The owner's identity cannot be asked for while nothing can be attached. */
export function submitDisabledReason(bundle: VerificationBundle) {
  const open = readinessItems(bundle)
    .filter(item => item.required && !item.done && (item.title !== ownerIdentity || takesMoreDocuments(bundle)))
    .map(item => item.title)
  return open.length ? `أكمل المتطلبات التالية قبل الإرسال: ${open.slice(0, 3).join('، ')}` : ''
}

const refusals: Record<number, string> = {
  401: 'لا تملك صلاحية تنفيذ هذه العملية',
  403: 'لا تملك صلاحية تنفيذ هذه العملية',
  404: 'تعذر العثور على بيانات طلب التوثيق',
  409: 'يوجد طلب توثيق قيد المراجعة بالفعل',
  413: 'حجم الملف أو البيانات أكبر من المسموح',
}

/** This page's own words for a refusal, else the usual `message`. */
export const friendlyError = (message: string, error: unknown) =>
  (error instanceof ApiException && refusals[error.statusCode ?? 0]) || message

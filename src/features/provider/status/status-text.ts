import { lookUp } from '@/core/texts/labels'
import { isUnderReview } from '@/data/onboarding/provider-application'
import type { ProviderStanding } from '@/data/onboarding/provider-standing'

const decisions: Record<string, string> = {
  REJECTED: 'تم رفض الطلب. راجع سبب الرفض وأعد تقديم البيانات الصحيحة.',
  DOCUMENTS_REQUIRED: 'الإدارة طلبت مستندات إضافية. يرجى تعديل الطلب وإرفاق المستندات المطلوبة.',
  SUSPENDED: 'تم تعليق الحساب مؤقتًا من الإدارة. تواصل مع الدعم أو راجع ملاحظات الإدارة.',
}

export function statusText({ code, subscription, planName, isReady, nextStep }: ProviderStanding) {
  if (isReady) {
    const approved = subscription === 'notNeeded' ? 'تم اعتماد الحساب' : 'تم اعتماد الحساب والاشتراك'
    return `${approved}. جارٍ فتح لوحة نشاطك تلقائيًا.`
  }
  if (code === 'APPROVED') {
    if (subscription === 'missing') return 'حسابك معتمد، لكن لا يوجد اشتراك فعال. اختر باقة وأرفق سند الدفع.'
    if (subscription === 'pending') return 'حسابك معتمد، وسند اشتراكك قيد مراجعة الإدارة.'
    return 'تم اعتماد الحساب. جارٍ مزامنة الاشتراك المرتبط بطلب الاعتماد.'
  }
  if (!isUnderReview(code)) return lookUp(decisions, code) ?? 'أكمل بيانات المنشأة وأرسل طلب التوثيق للإدارة.'
  if (nextStep === 'documents') return 'طلبك قيد مراجعة الإدارة، ولم تصلها معه أي مستندات. أرسلها الآن.'
  if (subscription !== 'pending') return 'طلبك قيد مراجعة الإدارة. ستتحدث هذه الصفحة تلقائيًا عند صدور القرار.'
  const plan = planName && ` (${planName})`
  return `طلب الحساب والاشتراك${plan} وسند الدفع قيد مراجعة الإدارة كطلب واحد. لا تحتاج لإعادة الاشتراك، وستفتح لوحة نشاطك تلقائيًا بعد الاعتماد.`
}

import type { MerchantOrganizationModel } from '@/data/organizations/models/organization'

const filled = (...texts: (string | null | undefined)[]) => texts.every(text => text?.trim())

/** What a store needs before it opens; the server has no such list. */
export function buildLocalReadiness(store: MerchantOrganizationModel, loadedAccounts = 0) {
  const { branches, merchantProfile: profile } = store
  const item = (title: string, done: boolean, description: string) => ({ title, done, description })
  const items = [
    item('هوية المتجر الأساسية', filled(store.displayName, store.primaryPhone), 'اسم المتجر ورقم التواصل الرئيسي.'),
    item('بيانات السجل التجاري', filled(store.commercialRegistration), 'رقم السجل التجاري أو الترخيص.'),
    item('توثيق المتجر', store.isVerified, 'حالة اعتماد المتجر من الإدارة.'),
    item('الفروع', branches.length > 0, 'وجود فرع واحد على الأقل لإدارة الطلبات والمخزون.'),
    item(
      'ساعات العمل',
      branches.some(branch => branch.businessHours.length),
      'تحديد ساعات العمل لفرع واحد على الأقل.',
    ),
    item(
      'سياسات البيع والخدمة',
      filled(profile?.returnPolicyText, profile?.deliveryPolicyText, profile?.warrantyPolicyText),
      'سياسة الإرجاع والتوصيل والضمان.',
    ),
    item('الحسابات البنكية', loadedAccounts > 0 || store.bankAccountsCount > 0, 'حساب واحد على الأقل باسم المتجر.'),
  ]
  return { items, completionPercent: Math.round((items.filter(one => one.done).length / items.length) * 100) }
}

export type MerchantReadinessModel = ReturnType<typeof buildLocalReadiness>

export const accountTypeLabels = { bank: 'حساب بنكي', wallet: 'محفظة إلكترونية', cashPoint: 'نقطة حاسب / صرافة' }
export type AccountType = keyof typeof accountTypeLabels

/** What the number's field is called with a provider of this type, and its usual hint. */
const numberFields = {
  bank: { numberLabel: 'رقم الحساب البنكي', numberHint: 'أدخل رقم الحساب البنكي' },
  wallet: { numberLabel: 'رقم المحفظة', numberHint: 'أدخل رقم المحفظة فقط' },
  cashPoint: { numberLabel: 'رقم النقطة / الحساب', numberHint: 'أدخل رقم النقطة فقط' },
}

const provider = (type: AccountType, code: string, label: string, numberHint = numberFields[type].numberHint) => ({
  code,
  type,
  label,
  numberLabel: numberFields[type].numberLabel,
  numberHint,
})
export type PaymentProvider = ReturnType<typeof provider>

const linkedMobile = 'أدخل رقم جوال يمني مرتبط بالمحفظة'

export const paymentProviders: readonly PaymentProvider[] = [
  provider('bank', 'kuraimi_bank', 'بنك الكريمي للتمويل الأصغر الإسلامي', 'أدخل رقم الحساب فقط كما هو في البنك'),
  provider('bank', 'cac_bank', 'بنك التسليف التعاوني والزراعي CAC Bank', 'أدخل رقم الحساب فقط'),
  provider('bank', 'yemen_kuwait_bank', 'بنك اليمن والكويت'),
  provider('bank', 'iby_bank', 'البنك الدولي اليمني'),
  provider('bank', 'tadhamon_bank', 'بنك التضامن'),
  provider('bank', 'saba_islamic_bank', 'بنك سبأ الإسلامي'),
  provider('bank', 'shamil_bank', 'بنك اليمن والبحرين الشامل'),
  provider('bank', 'ycb_bank', 'البنك التجاري اليمني'),
  provider('bank', 'yemen_gulf_bank', 'بنك اليمن والخليج'),
  provider('bank', 'amal_microfinance_bank', 'بنك الأمل للتمويل الأصغر'),
  provider('wallet', 'kuraimi_wallet', 'محفظة الكريمي جوال'),
  provider('wallet', 'one_cash', 'ون كاش One Cash', linkedMobile),
  {
    ...provider('wallet', 'jib_wallet', 'محفظة جيب JIB', 'أدخل رقم جوال يمني مرتبط بمحفظة جيب'),
    numberLabel: 'رقم محفظة جيب',
  },
  provider('wallet', 'floosek', 'فلوسك CAC'),
  provider('wallet', 'jawali', 'محفظة جوالي'),
  provider('wallet', 'mobile_money', 'موبايل موني', linkedMobile),
  provider('cashPoint', 'hasib_point', 'نقطة حاسب', 'أدخل رقم نقطة حاسب فقط'),
  provider('cashPoint', 'kuraimi_point', 'نقطة كريمي'),
  provider('cashPoint', 'one_cash_point', 'نقطة ون كاش'),
  provider('cashPoint', 'local_exchange_point', 'نقطة صرافة محلية', 'أدخل رقم النقطة أو الحساب فقط'),
]

export const providersOf = (type: AccountType) => paymentProviders.filter(one => one.type === type)
export const providerByKey = (code: string) => paymentProviders.find(one => one.code === code)
export const numberFieldOf = (code: string, type: AccountType) => providerByKey(code) ?? numberFields[type]

export const defaultGovernorate = 'أمانة العاصمة'
export const governorates = [
  defaultGovernorate,
  ...'صنعاء عدن تعز إب الحديدة حضرموت ذمار المحويت حجة صعدة عمران الجوف مأرب البيضاء'.split(' '),
  ...'الضالع لحج أبين شبوة المهرة ريمة سقطرى'.split(' '),
]

/** An account's "bankName": "محفظة الكريمي جوال - محفظة إلكترونية - عدن". */
export const providerStorageName = ({ label, type }: PaymentProvider, governorate: string) =>
  [label, accountTypeLabels[type], governorate.trim()].filter(Boolean).join(' - ')

export const accountTypeOfName = (name: string): AccountType =>
  /محفظ|wallet/i.test(name) ? 'wallet' : /نقطة|حاسب|صرافة|cash_?point/i.test(name) ? 'cashPoint' : 'bank'

/** Names written elsewhere are free text: what such a name does not say stays unknown. */
export function readStoredName(name: string) {
  const [providerName = '', typeName = '', place = ''] = name.trim().split(/\s+-\s+/)
  const lowered = name.toLowerCase()
  const isOurs = Object.values(accountTypeLabels).includes(typeName)
  return {
    providerName: providerName === '—' ? '' : providerName,
    provider:
      paymentProviders.find(({ label }) => label.toLowerCase() === providerName.toLowerCase()) ??
      paymentProviders.find(({ label, code }) => lowered.includes(label.toLowerCase()) || lowered.includes(code)),
    governorate: (isOurs && place) || (governorates.find(one => name.includes(one)) ?? ''),
  }
}

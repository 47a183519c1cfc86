export interface YemenPhoneInfo {
  e164: string
  prefix: string
  carrier: string
  carrierNameAr: string
  carrierNameEn: string
}

const carriers: Record<string, Omit<YemenPhoneInfo, 'e164' | 'prefix'>> = {
  '70': { carrier: 'Y_TELECOM', carrierNameAr: 'واي', carrierNameEn: 'Y Telecom' },
  '71': { carrier: 'SABAFON', carrierNameAr: 'سبأفون', carrierNameEn: 'Sabafon' },
  '73': { carrier: 'YOU', carrierNameAr: 'يو', carrierNameEn: 'YOU' },
  '77': { carrier: 'YEMEN_MOBILE', carrierNameAr: 'يمن موبايل', carrierNameEn: 'Yemen Mobile' },
  '78': { carrier: 'YEMEN_MOBILE', carrierNameAr: 'يمن موبايل', carrierNameEn: 'Yemen Mobile' },
}

/**
 * Arabic-Indic and Persian digits as ASCII digits, without surrounding blanks. Text that was copied from an Arabic page
 * also brings invisible marks along, which go.
 */
export function normalizeDigits(text: string) {
  return text
    .replace(/\p{Cf}/gu, '')
    .trim()
    .replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) & 0xf))
}

export const YemenPhoneValidator = {
  normalizeDigits,

  tryParse(text: string): YemenPhoneInfo | null {
    const typed = normalizeDigits(text).replace(/[^0-9+]/g, '')
    const prefix = ['+967', '00967', '967', '0'].find(start => typed.startsWith(start)) ?? ''
    const national = typed.slice(prefix.length)
    const carrier = carriers[national.slice(0, 2)]
    if (!carrier || !/^7\d{8}$/.test(national)) return null
    return { e164: `+967${national}`, prefix: national.slice(0, 2), ...carrier }
  },

  isValid(text: string) {
    return YemenPhoneValidator.tryParse(text) !== null
  },

  toE164(text: string) {
    const phone = YemenPhoneValidator.tryParse(text)
    if (!phone) throw new Error('Invalid Yemeni mobile number')
    return phone.e164
  },
}

/** However the two are written. */
export function isSamePhone(one: unknown, other: unknown) {
  const [a, b] = [one, other].map(phone => YemenPhoneValidator.tryParse(String(phone ?? ''))?.e164)
  return a !== undefined && a === b
}

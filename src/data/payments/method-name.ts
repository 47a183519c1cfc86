const kinds: [contains: RegExp, name: string][] = [
  [/^MERCHANT_ACCOUNT/, 'تحويل إلى حساب المتجر'],
  [/CASH|COD/, 'نقدًا عند الاستلام'],
  [/^BRN_WALLET/, 'محفظة برنتوفا'],
  [/WALLET|MOBILE_MONEY/, 'محفظة إلكترونية'],
  [/BANK|TRANSFER/, 'تحويل بنكي'],
  [/CARD|ONLINE|GATEWAY/, 'دفع إلكتروني'],
]

/** What people call a way to pay that a page's own words lack. A name stays as it came, a code never does. */
export function methodName(method: string) {
  const code = method.trim()
  const kind = !/\s/.test(code) && kinds.find(([contains]) => contains.test(code.toUpperCase()))?.[1]
  return kind || (/^[A-Z\d_]+$/.test(code) ? 'طريقة أخرى' : code)
}

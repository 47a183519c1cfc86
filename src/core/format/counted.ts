/** 3 طلبات, 11 طلب: from 3 to 10 the noun stands in the plural. */
export function counted(count: number | string, one: string, many: string) {
  const rest = Number(count) % 100
  return `${count} ${rest >= 3 && rest <= 10 ? many : one}`
}

import { firstCode, type JsonMap } from '@/core/read/read'

/** The name decides only where no type is given: a store may well be called "مركز الصيانة لقطع الغيار". */
export function providerTypeOf(record: JsonMap, name = '') {
  const type = firstCode(record, 'organizationType', 'accountType', 'providerType', 'type', 'businessType')
  const told = type || name
  if (/WORKSHOP|GARAGE|REPAIR|MAINTENANCE|ورش|صيانة/i.test(told)) return 'WORKSHOP'
  if (/WAREHOUSE|مستودع/i.test(told)) return 'WAREHOUSE'
  return !type || /MERCHANT|STORE|متجر/.test(type) ? 'MERCHANT' : type
}

import { parseTypedNumber } from '@/core/format/number'
import { YemenPhoneValidator } from '@/core/phone/yemen-phone'
import { firstText, firstTruth, isMap, type JsonMap, toTrimmed } from '@/core/read/read'

const nameKeys = [
  'name',
  'nameAr',
  'displayName',
  'fullName',
  'branchName',
  'title',
  'label',
  'nickname',
  'serviceName',
  'productName',
]
const nestedKeys = ['user', 'branch', 'service', 'catalogService', 'catalogNode', 'product']

/** What a record is called, by itself or by what it holds. The server writes a dash where there is no name. */
export function entityName(record: unknown, fallback = ''): string {
  if (!isMap(record)) return fallback
  const own = nameKeys.map(key => firstText(record, key)).find(name => !['', '—', '-'].includes(name))
  return own ?? nestedKeys.map(key => entityName(record[key])).find(Boolean) ?? fallback
}

export interface Named {
  id: string
  name: string
}

export const readNamed =
  (fallback: string) =>
  (record: JsonMap): Named => ({
    id: firstText(record, 'id', 'publicId'),
    name: entityName(record, fallback),
  })

/** One number may be written in several ways. Undefined stays so. */
export const plainPhone = (phone: unknown) => YemenPhoneValidator.tryParse(String(phone ?? ''))?.e164 ?? phone

export const idsIn = (list: unknown) => (Array.isArray(list) ? [...new Set(list.map(toTrimmed).filter(Boolean))] : [])

export const anyIsTrue = (record: JsonMap, ...keys: string[]) => keys.some(key => firstTruth(record, key))

/** For an edit's body: undefined for a field that was not changed, which is then not sent. */
export const typedNumber = (typed: string | undefined, ifEmpty: number | null = null) =>
  typed === undefined ? undefined : (parseTypedNumber(typed) ?? ifEmpty)

/** The primary one is always among the chosen ones, and empty only when they are. */
export interface Specialties {
  ids: string[]
  primary: string
}

export const specialtiesOf = (ids: string[], primary = ''): Specialties => ({
  ids,
  primary: ids.includes(primary) ? primary : (ids[0] ?? ''),
})

export const readSpecialties = (record: JsonMap) =>
  specialtiesOf(idsIn(record.specialtyIds), firstText(record, 'primarySpecialtyId'))

/** The identifier of the one record that there is to choose from; else empty. */
export const onlyOne = (records: readonly { id: string }[]) => (records.length === 1 && records[0]?.id) || ''

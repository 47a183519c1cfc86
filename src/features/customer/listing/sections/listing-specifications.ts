import type { JsonMap } from '@/core/read/read'
import { toText } from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'

const names: Record<string, string> = {
  material: 'الخامة',
  country: 'بلد الصنع',
  manufacturer: 'الشركة المصنعة',
  weight: 'الوزن',
  dimensions: 'الأبعاد',
  color: 'اللون',
}

/** What a store has on its shelves is its own business. */
const internal = /stock|quantity|reserved|inventory|المخزون|الكمية|المحجوز/i

/** What the merchant says of the part, as customers may read it. */
export const publicSpecifications = (specifications: JsonMap): [label: string, value: string][] =>
  Object.entries(specifications)
    .filter(([key]) => !internal.test(key))
    .map(([key, value]) => [lookUp(names, key.toLowerCase()) ?? key.replaceAll('_', ' '), written(value)])

function written(value: unknown): string {
  if (value === null || value === undefined) return 'غير محدد'
  if (typeof value === 'boolean') return value ? 'نعم' : 'لا'
  if (Array.isArray(value)) return value.map(written).join('، ')
  if (typeof value !== 'object') return toText(value)
  return Object.entries(value)
    .map(([key, one]) => `${key}: ${written(one)}`)
    .join('، ')
}

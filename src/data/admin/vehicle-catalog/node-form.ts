import { parseTypedNumber } from '@/core/format/number'
import type { AdminVehicleCatalogRepository } from './admin-vehicle-catalog-repository'
import { type AdminVehicleCatalogNode, type CatalogLevel, fuelTypes, transmissionTypes } from './catalog-node'

/** A code that the form has no word for stays as it is stored: parts are matched by it. */
const chosenCode = (labels: Record<string, string>, code = '') =>
  labels[code.toUpperCase()] ? code.toUpperCase() : code

export const nodeForm = (node?: AdminVehicleCatalogNode, firstParentId: number | null = null) => ({
  parentId: node ? node.parentId : firstParentId,
  nameAr: node?.nameAr ?? '',
  nameEn: node?.nameEn ?? '',
  yearFrom: String(node?.yearFrom ?? ''),
  yearTo: String(node?.yearTo ?? ''),
  engineCode: node?.engineCode ?? '',
  engineSize: node?.engineSize ?? '',
  fuelType: chosenCode(fuelTypes, node?.fuelType),
  transmissionType: chosenCode(transmissionTypes, node?.transmissionType),
  isActive: node?.isActive ?? true,
})
export type NodeForm = ReturnType<typeof nodeForm>

const incomplete = {
  makes: 'اسم الشركة بالعربية مطلوب.',
  models: 'اختر الشركة واكتب اسم الموديل.',
  variants: 'اختر الموديل واكتب اسم الفئة وسنة البداية.',
}

function yearFault(typed: string, earliest: number) {
  const year = parseTypedNumber(typed)
  const isYear = year !== null && Number.isInteger(year) && year >= earliest && year <= 2100
  return !isYear && 'تحقق من نطاق السنوات المدخل.'
}

/** What is wrong with each field, for `useFields`. */
export const nodeChecks = (level: CatalogLevel) => ({
  parentId: (id: number | null) => level !== 'makes' && id === null && incomplete[level],
  nameAr: (name: string) => !name.trim() && incomplete[level],
  yearFrom: (typed: string) => level === 'variants' && (typed.trim() ? yearFault(typed, 1950) : incomplete[level]),
  yearTo: (typed: string, { yearFrom }: NodeForm) =>
    level === 'variants' && typed.trim() !== '' && yearFault(typed, parseTypedNumber(yearFrom) ?? 1950),
})

export function saveNode(
  repository: AdminVehicleCatalogRepository,
  level: CatalogLevel,
  form: NodeForm,
  stored?: AdminVehicleCatalogNode,
) {
  const { parentId, isActive } = form
  const nameAr = form.nameAr.trim()
  // The server keeps what a change leaves out, so what was removed goes as an empty text.
  if (level !== 'variants') {
    const make = { nameAr, nameEn: form.nameEn.trim() || (stored?.nameEn ? '' : undefined), isActive }
    if (level === 'makes') return stored ? repository.updateMake(stored.id, make) : repository.createMake(make)
    const model = { makeId: parentId, ...make }
    return stored ? repository.updateModel(stored.id, model) : repository.createModel(model)
  }
  const optional = (text: string) => text.trim() || (stored ? '' : undefined)
  const variant = {
    modelId: parentId,
    nameAr,
    nameEn: optional(form.nameEn),
    yearFrom: parseTypedNumber(form.yearFrom),
    yearTo: parseTypedNumber(form.yearTo) ?? (stored ? null : undefined),
    engineCode: optional(stored ? form.engineCode : form.engineCode.toUpperCase()),
    engineSize: optional(form.engineSize),
    fuelType: optional(form.fuelType),
    transmissionType: optional(form.transmissionType),
    isActive,
  }
  return stored ? repository.updateVariant(stored.id, variant) : repository.createVariant(variant)
}

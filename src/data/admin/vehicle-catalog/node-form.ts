import { parseTypedNumber } from '@/core/format/number'
import { filled, nothingLeft } from '@/core/http/body'
import type { JsonMap } from '@/core/read/read'
import { changesAlone, isUnchanged } from '@/data/edits'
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

/** What the list shows of a form that was saved. */
export const nodeOf = (form: NodeForm) => ({
  ...form,
  nameAr: form.nameAr.trim(),
  yearFrom: parseTypedNumber(form.yearFrom),
  yearTo: parseTypedNumber(form.yearTo),
})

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

const parentName = { makes: '', models: 'makeId', variants: 'modelId' }

function bodyOf(level: CatalogLevel, { parentId, nameAr, nameEn, isActive, ...facts }: NodeForm): JsonMap {
  const { yearFrom, yearTo, engineCode, engineSize, fuelType, transmissionType, ...rest } = facts
  const names = { ...nothingLeft(rest), nameAr: nameAr.trim(), nameEn: nameEn.trim(), isActive }
  if (level === 'makes') return names
  if (level === 'models') return { makeId: parentId, ...names }
  return {
    modelId: parentId,
    ...names,
    yearFrom: parseTypedNumber(yearFrom),
    yearTo: parseTypedNumber(yearTo),
    engineCode: engineCode.trim(),
    engineSize: engineSize.trim().replace('٫', '.'),
    fuelType,
    transmissionType,
  }
}

export async function saveNode(
  repository: AdminVehicleCatalogRepository,
  level: CatalogLevel,
  form: NodeForm,
  stored?: AdminVehicleCatalogNode,
  changed: Partial<NodeForm> = form,
) {
  const { createMake, createModel, createVariant, updateMake, updateModel, updateVariant } = repository
  const body = bodyOf(level, form)
  if (!stored) {
    const create = { makes: createMake, models: createModel, variants: createVariant }[level]
    return create(filled({ ...body, engineCode: form.engineCode.toUpperCase() }))
  }
  const names = Object.keys(changed).map(name => (name === 'parentId' ? parentName[level] : name))
  const changes = Object.fromEntries(Object.entries(body).filter(([name]) => names.includes(name)))
  if (isUnchanged(changes)) return
  const newest = async () => (await repository.getCatalog())[level].find(node => node.id === stored.id) ?? stored
  const data = changesAlone(changes, bodyOf(level, nodeForm(stored)), async () =>
    bodyOf(level, nodeForm(await newest())),
  )
  // The server takes no change without a name, which a colleague may have mended since.
  const withName = async () => ('nameAr' in changes ? data() : { nameAr: (await newest()).nameAr, ...(await data()) })
  const update = { makes: updateMake, models: updateModel, variants: updateVariant }[level]
  return update(stored.id, withName)
}

import { first, firstCode, firstMap, firstMaps, firstText, type JsonMap, toCode, wholePart } from '@/core/read/read'

export type CatalogLevel = 'makes' | 'models' | 'variants'

/** A make, a model or a variant. Texts that nobody wrote are empty. */
export const AdminVehicleCatalogNode = {
  fromJson: (map: JsonMap) => ({
    id: wholePart(map.id) ?? 0,
    parentId: wholePart(first(map, 'parentId')),
    nodeType: firstCode(map, 'nodeType'),
    nameAr: firstText(map, 'nameAr'),
    nameEn: firstText(map, 'nameEn'),
    slug: firstText(map, 'slug'),
    yearFrom: wholePart(first(map, 'yearFrom')),
    yearTo: wholePart(first(map, 'yearTo')),
    engineCode: firstText(map, 'engineCode'),
    engineSize: firstText(map, 'engineSize'),
    transmissionType: firstText(map, 'transmissionType'),
    fuelType: firstText(map, 'fuelType'),
    isActive: ['1', 'TRUE', 'ACTIVE'].includes(toCode(first(map, 'isActive'))),
  }),
}
export type AdminVehicleCatalogNode = ReturnType<typeof AdminVehicleCatalogNode.fromJson>

export const AdminVehicleCatalogSnapshot = {
  fromJson(map: JsonMap) {
    const nodesOn = (level: CatalogLevel) =>
      firstMaps(map, level)
        .map(AdminVehicleCatalogNode.fromJson)
        .filter(node => node.id > 0)
    return {
      makes: nodesOn('makes'),
      models: nodesOn('models'),
      variants: nodesOn('variants'),
      counts: firstMap(map, 'counts'),
    }
  },
}
export type AdminVehicleCatalogSnapshot = ReturnType<typeof AdminVehicleCatalogSnapshot.fromJson>

export const namesById = (nodes: readonly AdminVehicleCatalogNode[]) =>
  new Map<number | null, string>(nodes.map(node => [node.id, node.nameAr]))

/** What customers lose with a make or a model: "الموديلات 3، الفئات 12". Switched on again, it brings them back. */
export function hiddenWith({ models, variants }: AdminVehicleCatalogSnapshot, level: CatalogLevel, id: number) {
  const under = (rows: readonly AdminVehicleCatalogNode[], parents: readonly number[]) =>
    rows.filter(one => one.isActive && parents.includes(one.parentId ?? 0)).map(one => one.id)
  const ownModels = level === 'makes' ? under(models, [id]) : []
  const ownVariants = under(variants, level === 'models' ? [id] : ownModels)
  return [ownModels.length && `الموديلات ${ownModels.length}`, ownVariants.length && `الفئات ${ownVariants.length}`]
    .filter(Boolean)
    .join('، ')
}

export function yearsText({ yearFrom, yearTo }: AdminVehicleCatalogNode) {
  if (yearFrom === null) return ''
  return yearTo === null ? `من ${yearFrom}` : `${yearFrom} – ${yearTo}`
}

export const fuelTypes: Record<string, string> = {
  GASOLINE: 'بنزين',
  DIESEL: 'ديزل',
  HYBRID: 'هايبرد',
  ELECTRIC: 'كهربائي',
}
export const transmissionTypes: Record<string, string> = { AUTOMATIC: 'أوتوماتيك', MANUAL: 'عادي', CVT: 'CVT' }

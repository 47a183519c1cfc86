import type { Context, Hono } from 'hono'
import { addVehicleRow, nodeId, type VehicleLevel, vehicleNode } from '../../records/vehicles'
import { type Make, type Variant, vehicleCatalogue } from '../../seed/catalog/vehicles'
import { inOffice } from '../../server/access'
import { addLongList, longListLength } from '../../server/long-lists'
import { invalid, readBody, refuse, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'

type Body = Record<string, unknown>

const base = '/admin/vehicle-catalog'

const namedNode = (level: VehicleLevel, { id, name_ar, name_en, isActive }: Make) => ({
  id: nodeId(level, id),
  nameAr: name_ar,
  nameEn: name_en,
  isActive,
})

const variantNode = (variant: Variant) => ({
  ...namedNode('variants', { ...variant, name_ar: variant.trim_name, name_en: variant.name_en ?? '' }),
  nodeType: 'VARIANT',
  parentId: nodeId('models', variant.model_id),
  yearFrom: variant.year_from,
  yearTo: variant.year_to,
  engineCode: variant.engine_code,
  engineSize: variant.engine_size ?? (variant.engine_displacement_cc / 1000).toFixed(1),
  // The customers' lists say PETROL.
  fuelType: variant.fuel_type.replace('PETROL', 'GASOLINE'),
  transmissionType: variant.transmission_type,
})

function catalogView(world: World) {
  const { makes, models, variants } = vehicleCatalogue(world)
  return {
    makes: makes.map(make => ({ ...namedNode('makes', make), nodeType: 'MAKE', parentId: null })),
    models: models.map(one => ({
      ...namedNode('models', one),
      nodeType: 'MODEL',
      parentId: nodeId('makes', one.make_id),
    })),
    variants: variants.map(variantNode),
    counts: { makes: makes.length, models: models.length, variants: variants.length },
  }
}

export function vehicleCatalogAdminRoutes(app: Hono, world: World) {
  const guard = (c: Context) => inOffice(world, c, 'manage_system')

  function rowOn(level: VehicleLevel, id: unknown) {
    const node = vehicleNode(world, id)
    return node.level === level ? node.row : invalid('العنصر المختار ليس من هذا المستوى')
  }

  /** `ownId` is the row that is being changed: it may keep its name. */
  function rowFrom(level: VehicleLevel, sent: Body, ownId?: number) {
    const { makes, models } = vehicleCatalogue(world)
    const name = textOf(sent.nameAr)
    const common = { name_en: textOf(sent.nameEn), isActive: sent.isActive !== false }
    if (level === 'variants')
      return { ...common, ...variantFacts(sent), trim_name: name, model_id: rowOn('models', sent.modelId).id }
    const make = level === 'models' ? { make_id: rowOn('makes', sent.makeId).id } : undefined
    const siblings = make ? models.filter(one => one.make_id === make.make_id) : makes
    if (siblings.some(one => one.name_ar === name && one.id !== ownId))
      refuse(409, 'VEHICLE_NODE_EXISTS', 'هذا الاسم موجود بالفعل')
    return { ...common, ...make, name_ar: name }
  }

  app.get(base, c => {
    guard(c)
    return reply(c, catalogView(world))
  })

  for (const level of ['makes', 'models', 'variants'] as const) {
    const sentNode = (c: Context) => guard(c) && readBody(c, { nameAr: 'أدخل الاسم بالعربية' })
    app.post(`${base}/${level}`, async c => {
      const row = addVehicleRow(world, level, rowFrom(level, await sentNode(c)))
      return reply(c, { id: nodeId(level, row.id) }, 201)
    })
    app.patch(`${base}/${level}/:id`, async c => {
      const sent = await sentNode(c)
      const row = rowOn(level, c.req.param('id'))
      const id = nodeId(level, row.id)
      const before = catalogView(world)[level].find(node => node.id === id)
      const parent = { makeId: before?.parentId, modelId: before?.parentId }
      Object.assign(row, rowFrom(level, { ...before, ...parent, ...sent }, row.id))
      return reply(c, { id })
    })
  }

  app.patch(`${base}/nodes/:id/status`, async c => {
    guard(c)
    const { isActive } = await readBody(c)
    if (typeof isActive !== 'boolean') invalid('حدد الحالة')
    vehicleNode(world, c.req.param('id')).row.isActive = isActive
    return reply(c, { isActive })
  })
}

function variantFacts({ yearFrom, yearTo, ...sent }: Body) {
  if (typeof yearFrom !== 'number') invalid('أدخل سنة البداية')
  const size = Number.parseFloat(textOf(sent.engineSize)) || 0
  return {
    year_from: yearFrom,
    year_to: typeof yearTo === 'number' ? yearTo : null,
    engine_code: textOf(sent.engineCode),
    engine_size: textOf(sent.engineSize),
    // People write litres or cubic centimetres.
    engine_displacement_cc: Math.round(size < 100 ? size * 1000 : size),
    fuel_type: textOf(sent.fuelType).replace('GASOLINE', 'PETROL'),
    transmission_type: textOf(sent.transmissionType),
  }
}

addLongList(world => {
  const { variants } = vehicleCatalogue(world)
  const last = variants.at(-1)
  while (last && variants.length < longListLength)
    addVehicleRow(world, 'variants', { ...last, trim_name: `فئة ${variants.length}` })
})

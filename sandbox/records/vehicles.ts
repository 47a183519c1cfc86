/*
 * Reads and extends the vehicle catalogue held by a world, as a three-level tree of makes, models
 * and variants. The administration addresses a row by one number that joins its level and its id,
 * and `vehicleNode` turns that number back into the row. Customers get a flat, filtered view of
 * the same lists.
 */
import { type Make, type Model, type Variant, vehicleCatalogue } from '../seed/catalog/vehicles'
import { refuse } from '../server/reply'
import { nextId, type World } from '../server/world'

interface Rows {
  makes: Make
  models: Model
  variants: Variant
}
export type VehicleLevel = keyof Rows

/**
 * The position here is the digit that `nodeId` appends, so a new order would change the node ids.
 * Model 12 becomes 121, and 121 % 10 leads back to 'models'.
 */
const levels: VehicleLevel[] = ['makes', 'models', 'variants']

const rowsOn = <Level extends VehicleLevel>(world: World, level: Level) =>
  vehicleCatalogue(world)[level] as Rows[Level][]

/** Each list counts from one, but the administration's tree needs ids that differ: the last digit tells the level. */
export const nodeId = (level: VehicleLevel, id: number) => id * 10 + levels.indexOf(level)

export function vehicleNode(world: World, node: unknown) {
  const level = levels[Number(node) % 10]
  const row = level && rowsOn(world, level).find(one => nodeId(level, one.id) === Number(node))
  return level && row ? { level, row } : refuse(404, 'VEHICLE_NODE_NOT_FOUND', 'العنصر غير موجود في دليل السيارات')
}

export function addVehicleRow<Level extends VehicleLevel>(world: World, level: Level, own: Omit<Rows[Level], 'id'>) {
  const row = { ...own, id: nextId(world) } as Rows[Level]
  rowsOn(world, level).push(row)
  return row
}

/** What customers may choose from: the enabled rows under enabled parents. */
export function offeredVehicles(world: World) {
  const all = vehicleCatalogue(world)
  const makes = all.makes.filter(make => make.isActive)
  const models = all.models.filter(model => model.isActive && makes.some(make => make.id === model.make_id))
  const variants = all.variants.filter(variant => variant.isActive && models.some(one => one.id === variant.model_id))
  return { makes, models, variants }
}

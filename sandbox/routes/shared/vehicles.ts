import type { Hono } from 'hono'
import { offeredVehicles } from '../../records/vehicles'
import { listings, partsOf } from '../../seed/catalog/products'
import {
  catalogueFacts,
  type OdometerReading,
  odometerReadings,
  type SavedVehicle,
  savedVehicles,
} from '../../seed/catalog/vehicles'
import type { Person } from '../../seed/people'
import { invalid, numberIn, readBody, refuse, reply, textOf } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import { nextId, type World } from '../../server/world'
import { fitVerdict } from '../../views/listing'

const texts = {
  nickname: 'nickname',
  plateNumber: 'plate_number',
  vin: 'vin',
  color: 'color',
  engineSize: 'engine_size',
  engineCode: 'engine_code',
  fuelType: 'fuel_type',
  transmissionType: 'transmission_type',
  notes: 'notes',
} as const

export function vehicleRoutes(app: Hono, world: World) {
  catalogueRoutes(app, world)

  const carsOf = ({ id }: Person) => {
    const cars = savedVehicles(world)
    return cars.get(id) ?? cars.set(id, []).get(id) ?? []
  }
  const find = (person: Person, id: string) =>
    carsOf(person).find(one => one.id === id) ?? refuse(404, 'VEHICLE_NOT_FOUND', 'المركبة غير موجودة')
  const makeDefault = (person: Person, vehicle: SavedVehicle) => {
    for (const one of carsOf(person)) one.is_default = one === vehicle
  }
  const noteReading = ({ id }: SavedVehicle, value: number, source: OdometerReading['source'], note = '') => {
    const readings = odometerReadings(world)
    const reading = { value, source, recordedAt: world.now().toISOString(), note }
    readings.set(id, [reading, ...(readings.get(id) ?? [])])
  }

  app.get('/me/vehicles', c => reply(c, carsOf(signedIn(world, c).person)))
  app.get('/me/vehicles/:id', c => reply(c, find(signedIn(world, c).person, c.req.param('id'))))

  app.post('/me/vehicles', async c => {
    const { person } = signedIn(world, c)
    const sent = await readBody(c)
    const vehicle = { ...blank, ...change(world, blank, sent), id: String(nextId(world)) }
    carsOf(person).push(vehicle)
    if (vehicle.odometer_value !== null) noteReading(vehicle, vehicle.odometer_value, 'VEHICLE_CREATE')
    if (sent.isDefault || carsOf(person).length === 1) makeDefault(person, vehicle)
    return reply(c, vehicle, 201)
  })

  app.patch('/me/vehicles/:id', async c => {
    const { person } = signedIn(world, c)
    const vehicle = find(person, c.req.param('id'))
    const sent = await readBody(c)
    const before = vehicle.odometer_value
    Object.assign(vehicle, change(world, vehicle, sent))
    if (vehicle.odometer_value !== null && vehicle.odometer_value !== before) {
      noteReading(vehicle, vehicle.odometer_value, 'USER_UPDATE')
    }
    if (sent.isDefault) makeDefault(person, vehicle)
    else if (sent.isDefault === false) vehicle.is_default = false
    return reply(c, vehicle)
  })

  app.delete('/me/vehicles/:id', c => {
    const { person } = signedIn(world, c)
    const gone = find(person, c.req.param('id'))
    savedVehicles(world).set(
      person.id,
      carsOf(person).filter(one => one !== gone),
    )
    return reply(c, {})
  })

  app.post('/me/vehicles/:id/set-default', c => {
    const { person } = signedIn(world, c)
    makeDefault(person, find(person, c.req.param('id')))
    return reply(c, {})
  })

  app.patch('/me/vehicles/:id/odometer', async c => {
    const vehicle = find(signedIn(world, c).person, c.req.param('id'))
    const { value, isCorrection, correctionReason } = await readBody(c)
    if (!Number.isInteger(value) || Number(value) < 0) invalid('قراءة العداد غير صحيحة')
    if (!isCorrection && Number(value) < (vehicle.odometer_value ?? 0)) {
      refuse(422, 'ODOMETER_DECREASED', 'القراءة أقل من آخر قراءة مسجلة. سجّلها كتصحيح إن كانت صحيحة.')
    }
    vehicle.odometer_value = Number(value)
    noteReading(vehicle, Number(value), isCorrection ? 'CORRECTION' : 'USER_UPDATE', textOf(correctionReason))
    return reply(c, vehicle)
  })

  app.get('/me/vehicles/:id/odometer-history', c => {
    const { id } = find(signedIn(world, c).person, c.req.param('id'))
    return reply(c, odometerReadings(world).get(id) ?? [])
  })

  app.get('/me/vehicles/:id/listing-compatibility/:listingId', c => {
    const vehicle = find(signedIn(world, c).person, c.req.param('id'))
    const listing = listings(world).find(one => String(one.id) === c.req.param('listingId'))
    if (!listing) refuse(404, 'LISTING_NOT_FOUND', 'هذا العرض لم يعد متاحًا')
    const { make_id: makeId, model_id: modelId, year_value: year, engine_code: engineCode } = vehicle
    return reply(c, fitVerdict(partsOf(world, listing).product, { makeId, modelId, year, engineCode }))
  })
}

function catalogueRoutes(app: Hono, world: World) {
  app.get('/vehicles/makes', c => reply(c, offeredVehicles(world).makes))
  app.get('/vehicles/models', c =>
    reply(
      c,
      offeredVehicles(world).models.filter(one => one.make_id === numberIn(c, 'makeId')),
    ),
  )

  const variantsOf = (modelId?: number) => offeredVehicles(world).variants.filter(one => one.model_id === modelId)
  app.get('/vehicles/years', c => {
    const thisYear = world.now().getFullYear()
    const years = variantsOf(numberIn(c, 'modelId')).flatMap(({ year_from: from, year_to: to }) =>
      Array.from({ length: (to ?? Math.max(from, thisYear)) - from + 1 }, (_, index) => from + index),
    )
    return reply(c, [...new Set(years)])
  })
  app.get('/vehicles/variants', c => {
    const year = numberIn(c, 'year')
    const variants = variantsOf(numberIn(c, 'modelId'))
    return reply(
      c,
      variants.filter(one => !year || (one.year_from <= year && (one.year_to ?? year) >= year)),
    )
  })
}

const blank: SavedVehicle = {
  id: '',
  make_id: 0,
  make_name: '',
  make_name_en: '',
  model_id: 0,
  model_name: '',
  model_name_en: '',
  variant_id: null,
  variant_name: '',
  engine_displacement_cc: null,
  year_value: 0,
  engine_code: '',
  fuel_type: '',
  transmission_type: '',
  nickname: '',
  plate_number: '',
  vin: '',
  color: '',
  odometer_value: null,
  engine_size: '',
  notes: '',
  is_default: false,
  fitment_profile_complete: false,
}

/** What a caller changes of a car: a key that was not sent keeps its value, and null empties it. */
function change(world: World, vehicle: SavedVehicle, sent: Record<string, unknown>) {
  const facts = catalogueFacts(world, {
    makeId: Number(sent.makeId ?? vehicle.make_id),
    modelId: Number(sent.modelId ?? vehicle.model_id),
    variantId: sent.variantId === undefined ? vehicle.variant_id : (sent.variantId as number | null),
  })
  const year = Number(sent.yearValue ?? vehicle.year_value)
  if (!facts || !year) invalid('السيارة المختارة غير موجودة في الدليل')
  const own = Object.entries(texts).filter(([key]) => sent[key] !== undefined)
  const changed = {
    ...vehicle,
    ...facts,
    year_value: year,
    ...Object.fromEntries(own.map(([key, column]) => [column, textOf(sent[key])])),
    odometer_value: Number.isInteger(sent.odometerValue) ? Number(sent.odometerValue) : vehicle.odometer_value,
  }
  const complete = Boolean(changed.variant_id && changed.engine_code && changed.transmission_type)
  return { ...changed, fitment_profile_complete: complete }
}

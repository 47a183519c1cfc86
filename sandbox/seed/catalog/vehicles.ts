/*
 * Holds the car catalogue of each world and the cars that its customers have saved. A compact
 * table of makes, models and generations is unfolded into three flat lists linked by ids, and the
 * lookups work on those. modelNamed serves seeds, which name cars in Arabic, and throws on a
 * mistake; catalogueFacts serves choices made by id and answers null. Saved cars are built from
 * both, and the odometer readings are linked to them by the car's id as text.
 */
import { days, fromNow, perWorld, type World } from '../../server/world'
import { castId } from '../people'

export interface Make {
  id: number
  name_ar: string
  name_en: string
  isActive: boolean
}
/**
 * Has the same naming fields as a make but its own series of ids, so a make and a model can share
 * a number.
 */
export interface Model extends Make {
  make_id: number
}
/**
 * One generation of a model with one engine. Two engines in the same years are two variants, so
 * model and year alone may match more than one.
 */
export interface Variant {
  id: number
  model_id: number
  trim_name: string
  year_from: number
  /** None while it is still being made. */
  year_to: number | null
  engine_code: string
  /**
   * Derived from the litres in the table: 2.7 becomes 2700.
   */
  engine_displacement_cc: number
  /** As an administrator typed it. */
  engine_size?: string
  fuel_type: string
  transmission_type: string
  name_en?: string
  isActive: boolean
}

// Make, then its models: name, name in English, and each generation as "years engine litres" with "d" for diesel
// and "m" for a manual gearbox.
const market: [string, string, [string, string, string][]][] = [
  [
    'تويوتا',
    'Toyota',
    [
      ['هايلكس', 'Hilux', '2005-2015 2TR 2.7 m, 2005-2015 2KD 2.5 dm, 2016-2024 2TR 2.7, 2016-2024 2GD 2.4 dm'],
      ['كورولا', 'Corolla', '2008-2013 2ZR 1.8, 2014-2019 1ZR 1.6, 2014-2019 2ZR 1.8, 2020-2024 M20A 2.0'],
      ['كامري', 'Camry', '2007-2011 2AZ 2.4, 2012-2017 2AR 2.5, 2018-2024 A25A 2.5'],
      ['لاندكروزر', 'Land Cruiser', '2008-2021 1GR 4.0, 2008-2021 1VD 4.5 d, 1998-2007 1HZ 4.2 dm'],
      ['برادو', 'Prado', '2003-2009 2TR 2.7, 2010-2023 2TR 2.7, 2010-2023 1GR 4.0'],
      ['يارس', 'Yaris', '2006-2013 2NZ 1.3, 2014-2022 1NZ 1.5'],
      ['هايس', 'Hiace', '2005-2018 2TR 2.7 m, 2005-2018 2KD 2.5 dm, 2019-2024 1GD 2.8 d'],
    ],
  ],
  [
    'هيونداي',
    'Hyundai',
    [
      ['أكسنت', 'Accent', '2006-2011 G4ED 1.6, 2012-2017 G4FC 1.6, 2018-2023 G4LC 1.4'],
      ['النترا', 'Elantra', '2011-2015 G4NB 1.8, 2016-2020 G4FG 1.6, 2016-2020 G4NA 2.0'],
      ['سوناتا', 'Sonata', '2010-2014 G4KE 2.4, 2015-2019 G4KJ 2.4'],
      ['توسان', 'Tucson', '2010-2015 G4KD 2.0, 2016-2020 G4NA 2.0'],
      ['سنتافي', 'Santa Fe', '2007-2012 G6EA 2.7, 2013-2018 G4KE 2.4'],
      ['ستاركس', 'H-1', '2008-2020 D4CB 2.5 dm'],
    ],
  ],
  [
    'كيا',
    'Kia',
    [
      ['سيراتو', 'Cerato', '2009-2013 G4FC 1.6, 2014-2018 G4FG 1.6'],
      ['سبورتاج', 'Sportage', '2011-2015 G4KD 2.0, 2016-2021 G4NA 2.0'],
      ['ريو', 'Rio', '2012-2017 G4FA 1.4'],
      ['سورنتو', 'Sorento', '2010-2014 G4KE 2.4'],
    ],
  ],
  [
    'نيسان',
    'Nissan',
    [
      ['صني', 'Sunny', '2012-2022 HR15 1.5'],
      ['باترول', 'Patrol', '1998-2016 TB48 4.8, 2010-2023 VK56 5.6'],
      ['نافارا', 'Navara', '2006-2015 YD25 2.5 dm, 2016-2023 YD25 2.5 d'],
      ['التيما', 'Altima', '2008-2012 QR25 2.5, 2013-2018 QR25 2.5'],
    ],
  ],
  [
    'ميتسوبيشي',
    'Mitsubishi',
    [
      ['لانسر', 'Lancer', '2008-2017 4A92 1.6, 2008-2017 4B11 2.0'],
      ['باجيرو', 'Pajero', '2007-2021 6G72 3.0, 2007-2021 6G75 3.8'],
      ['إل 200', 'L200', '2006-2015 4D56 2.5 dm, 2016-2023 4N15 2.4 dm'],
    ],
  ],
  [
    'سوزوكي',
    'Suzuki',
    [
      ['جراند فيتارا', 'Grand Vitara', '2006-2015 J20A 2.0, 2009-2015 J24B 2.4'],
      ['سويفت', 'Swift', '2011-2017 K14B 1.4'],
    ],
  ],
  [
    'هوندا',
    'Honda',
    [
      ['أكورد', 'Accord', '2008-2012 K24Z 2.4, 2013-2017 K24W 2.4'],
      ['سيفيك', 'Civic', '2006-2011 R18A 1.8, 2012-2015 R18Z 1.8'],
    ],
  ],
  ['إيسوزو', 'Isuzu', [['ديماكس', 'D-Max', '2012-2020 4JK1 2.5 dm']]],
  ['فورد', 'Ford', [['رينجر', 'Ranger', '2012-2021 P4AT 2.2 d']]],
  [
    'شفروليه',
    'Chevrolet',
    [
      ['أوبترا', 'Optra', '2004-2013 F16D 1.6'],
      ['كروز', 'Cruze', '2010-2016 F18D 1.8'],
    ],
  ],
  ['مازدا', 'Mazda', [['مازدا 3', 'Mazda3', '2010-2013 Z6 1.6, 2014-2018 P5 1.5']]],
  [
    'لكزس',
    'Lexus',
    [
      ['إل إكس 570', 'LX 570', '2008-2021 3UR 5.7'],
      ['إي إس 350', 'ES 350', '2007-2018 2GR 3.5'],
    ],
  ],
  ['دايهاتسو', 'Daihatsu', [['تيريوس', 'Terios', '2006-2017 3SZ 1.5']]],
  ['مرسيدس', 'Mercedes', [['الفئة E', 'E-Class', '2010-2016 M272 3.5']]],
]

/**
 * All three kinds of ids are positions in their list plus one. Adding a make, model or generation
 * in the middle of the table therefore renumbers what follows.
 */
export const vehicleCatalogue = perWorld(() => {
  const makes: Make[] = []
  const models: Model[] = []
  const variants: Variant[] = []
  for (const [name_ar, name_en, ownModels] of market) {
    const make = { id: makes.length + 1, name_ar, name_en, isActive: true }
    makes.push(make)
    for (const [modelAr, modelEn, generations] of ownModels) {
      // Numbers run on across makes: the first make has seven models, so the second make's first
      // model is 8.
      const model = { id: models.length + 1, make_id: make.id, name_ar: modelAr, name_en: modelEn, isActive: true }
      models.push(model)
      // The separator is a comma with a space, and the parts of a generation are divided by single
      // spaces.
      for (const generation of generations.split(', ')) {
        // "2016-2024 2GD 2.4 dm" gives the years, the engine 2GD, 2.4 litres and the marks "dm".
        // Where the marks are left out, as in "2016-2024 2TR 2.7", the car is petrol and
        // automatic.
        const [years = '', engine = '', litres = '', marks = ''] = generation.split(' ')
        const [from, to] = years.split('-').map(Number)
        // For the "dm" example this makes a diesel with a manual gearbox and 2400 cc. Rounding
        // removes any fraction that the floating-point product may leave. The trim name consists
        // of the litres and the fuel, so variants of different years can have the same one.
        variants.push({
          id: variants.length + 1,
          model_id: model.id,
          trim_name: `${litres} ${marks.includes('d') ? 'ديزل' : 'بترول'}`,
          year_from: from ?? 0,
          year_to: to ?? 0,
          engine_code: engine,
          engine_displacement_cc: Math.round(Number(litres) * 1000),
          fuel_type: marks.includes('d') ? 'DIESEL' : 'PETROL',
          transmission_type: marks.includes('m') ? 'MANUAL' : 'AUTOMATIC',
          isActive: true,
        })
      }
    }
  }
  // An inactive make without models, for code that has to tell active makes from inactive ones. It
  // comes last and so does not move the other ids.
  makes.push({ id: makes.length + 1, name_ar: 'دايو', name_en: 'Daewoo', isActive: false })
  return { makes, models, variants }
})

/** A model by its Arabic name, with its make. */
export function modelNamed(world: World, name: string) {
  const { makes, models } = vehicleCatalogue(world)
  // The name has to match in full, and the first model that has it wins, whatever its make.
  const model = models.find(one => one.name_ar === name)
  const make = makes.find(one => one.id === model?.make_id)
  if (!model || !make) throw new Error(`No such car: ${name}`)
  return { make, model }
}

/** A car as the server keeps it for a customer. */
export type SavedVehicle = ReturnType<typeof describeVehicle>

/**
 * The variant may be left out or null when only make and model are known.
 */
interface VehicleChoice {
  makeId: number
  modelId: number
  variantId?: number | null
}

/** What the catalogue knows of a car, with the owner's own details still empty. Nothing when there is no such car. */
export function catalogueFacts(world: World, { makeId, modelId, variantId }: VehicleChoice) {
  const { makes, models, variants } = vehicleCatalogue(world)
  const make = makes.find(one => one.id === makeId)
  // The ids have to belong together: a model of another make counts as not found, and so does a
  // variant of another model. The isActive flags play no part here.
  const model = models.find(one => one.id === modelId && one.make_id === makeId)
  const variant = variants.find(one => one.id === variantId && one.model_id === modelId)
  // A variant that was asked for and not found fails the whole choice, whereas leaving it out is
  // fine and gives null for its id and displacement.
  if (!make || !model || (variantId && !variant)) return null
  return {
    make_id: make.id,
    make_name: make.name_ar,
    make_name_en: make.name_en,
    model_id: model.id,
    model_name: model.name_ar,
    model_name_en: model.name_en,
    variant_id: variant?.id ?? null,
    variant_name: variant?.trim_name ?? '',
    engine_displacement_cc: variant?.engine_displacement_cc ?? null,
  }
}

/**
 * Builds a saved car from a model's name and a year, with the first variant whose years include
 * it. For 2015 the second model of the table has two engines from 2014 to 2019, and the 1.6 is
 * taken because it is written first. A variant without a last year is open-ended. When no variant
 * covers the year, the car is still made, with its engine details left empty.
 */
function describeVehicle(world: World, id: number, name: string, year: number, own: object) {
  const { make, model } = modelNamed(world, name)
  const variant = vehicleCatalogue(world).variants.find(
    one => one.model_id === model.id && one.year_from <= year && (one.year_to ?? year) >= year,
  )
  const facts = catalogueFacts(world, { makeId: make.id, modelId: model.id, variantId: variant?.id })
  if (!facts) throw new Error(`Not in the catalogue: ${name}`)
  // The owner's details come last so that they replace the blanks above them. SavedVehicle takes
  // its type from this object, which is why the odometer's null is widened to allow a number;
  // fields passed in own are not checked against that type.
  return {
    id: String(id),
    ...facts,
    year_value: year,
    engine_code: variant?.engine_code ?? '',
    fuel_type: variant?.fuel_type ?? '',
    transmission_type: variant?.transmission_type ?? '',
    nickname: '',
    plate_number: '',
    vin: '',
    color: '',
    odometer_value: null as number | null,
    engine_size: '',
    notes: '',
    is_default: false,
    fitment_profile_complete: true,
    ...own,
  }
}

/** The cars that customers have saved, by person. */
export const savedVehicles = perWorld(
  world =>
    new Map<string, SavedVehicle[]>([
      [
        castId('customer'),
        [
          describeVehicle(world, 701, 'كورولا', 2015, {
            plate_number: '4 / 18327',
            color: 'أبيض',
            odometer_value: 146200,
            is_default: true,
          }),
          describeVehicle(world, 702, 'هايلكس', 2018, {
            nickname: 'سيارة العمل',
            color: 'فضي',
            odometer_value: 98400,
          }),
        ],
      ],
    ]),
)

/**
 * One reading of a car's counter, with how it came about. The newest seeded reading of a car
 * equals its odometer_value, 146200 for car 701 and 98400 for 702, so the two have to be changed
 * together.
 */
export interface OdometerReading {
  value: number
  source: 'VEHICLE_CREATE' | 'CORRECTION' | 'USER_UPDATE'
  recordedAt: string
  note: string
}

/** What the counters of saved cars have shown, by car, the newest first. */
export const odometerReadings = perWorld(
  world =>
    new Map<string, OdometerReading[]>([
      [
        '701',
        [
          { value: 146200, source: 'USER_UPDATE', recordedAt: fromNow(world, -days(12)), note: '' },
          { value: 141050, source: 'CORRECTION', recordedAt: fromNow(world, -days(90)), note: 'كُتب رقم زائد' },
          { value: 138000, source: 'VEHICLE_CREATE', recordedAt: fromNow(world, -days(200)), note: '' },
        ],
      ],
      ['702', [{ value: 98400, source: 'VEHICLE_CREATE', recordedAt: fromNow(world, -days(45)), note: '' }]],
    ]),
)

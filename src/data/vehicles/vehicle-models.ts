/*
 * Turns loosely shaped maps, from the server or from the device's storage, into read-only cars,
 * catalogue entries and odometer readings, and words them for the screen. Missing or unreadable
 * values become an empty text, 0 or null here, so that the getters and the repository can test
 * them plainly. A car enters through one of two factories that share a private constructor, and
 * goes back to storage through toLocalMap, whose result fromLocal reads again. Labels are put
 * together from whatever parts are filled in.
 */
import { first, firstText, firstWhole, type JsonMap, snakeCase, toDate, toText, toWhole } from '@/core/read/read'
import { LookupItem } from '@/data/locations/location-models'

/** The id of a car that stands on this device only: the server does not know it. */
export const localVehicleId = 'local-selected-vehicle'

const transmissions: Record<string, string> = {
  AUTOMATIC: 'أوتوماتيك',
  MANUAL: 'عادي',
  CVT: 'CVT',
  DCT: 'DCT',
  SEMI_AUTOMATIC: 'نصف أوتوماتيك',
}

/**
 * The lookup ignores case, and a code without a label is shown as it came: 'automatic' gives the
 * Arabic word, 'HYBRID_X' stays 'HYBRID_X', and null gives an empty text.
 */
export const transmissionLabel = (type?: string | null) => transmissions[type?.toUpperCase() ?? ''] ?? type ?? ''

/** A customer's car. Texts that nobody wrote are empty. */
export class VehicleModel {
  readonly id: string
  readonly makeId: number
  readonly makeName: string
  readonly makeNameEn: string
  readonly modelId: number
  readonly modelName: string
  readonly modelNameEn: string
  /**
   * Null means that no variant is known. That is kept apart from a number because the completeness
   * of a local car depends on it.
   */
  readonly variantId: number | null
  readonly variantName: string
  readonly generationName: string
  readonly yearValue: number
  readonly nickname: string
  readonly plateNumber: string
  readonly vin: string
  readonly color: string
  readonly odometerValue: number | null
  readonly engineSize: string
  readonly engineCode: string
  readonly engineName: string
  readonly engineDisplacementCc: number | null
  readonly fuelType: string
  readonly transmissionType: string
  readonly notes: string
  readonly isDefault: boolean
  /** Enough is known of the car to judge whether a part fits. */
  readonly fitmentProfileComplete: boolean

  /**
   * For a local car three things are settled here and not read as they stand: a missing id becomes
   * localVehicleId, the car counts as the default, and its completeness is worked out from its own
   * facts.
   */
  private constructor(map: JsonMap, isLocal: boolean) {
    // The server writes make_id, the device makeId.
    const text = (key: string) => firstText(map, snakeCase(key))
    const whole = (key: string) => toWhole(first(map, snakeCase(key)))
    // Only a real boolean true counts; the text 'true' is read as false.
    const isTrue = (key: string) => first(map, snakeCase(key)) === true
    this.id = text('id') || (isLocal ? localVehicleId : '')
    this.makeId = whole('makeId') ?? 0
    this.makeName = text('makeName')
    this.makeNameEn = text('makeNameEn')
    this.modelId = whole('modelId') ?? 0
    this.modelName = text('modelName')
    this.modelNameEn = text('modelNameEn')
    this.variantId = whole('variantId')
    this.variantName = text('variantName')
    this.generationName = text('generationName')
    this.yearValue = whole('yearValue') ?? 0
    this.nickname = text('nickname')
    this.plateNumber = text('plateNumber')
    this.vin = text('vin')
    this.color = text('color')
    this.odometerValue = whole('odometerValue')
    this.engineSize = text('engineSize')
    this.engineCode = text('engineCode')
    this.engineName = text('engineName')
    this.engineDisplacementCc = whole('engineDisplacementCc')
    this.fuelType = text('fuelType')
    this.transmissionType = text('transmissionType')
    this.notes = text('notes')
    this.isDefault = isLocal || isTrue('isDefault')
    // On the device a variant, an engine code and a transmission type must all be known; for a
    // server car its own flag decides.
    this.fitmentProfileComplete = isLocal
      ? this.variantId !== null && Boolean(this.engineCode && this.transmissionType)
      : isTrue('fitmentProfileComplete')
  }

  static fromApi = (map: JsonMap) => new VehicleModel(map, false)

  /** The car as this device keeps it. */
  static fromLocal = (map: JsonMap) => new VehicleModel(map, true)

  /**
   * Both flags are dropped because fromLocal settles them anew, so a car that was not the default
   * comes back as one. The repository compares this map as JSON with the stored one, so a change
   * to the fields or their order makes an unchanged car look changed.
   */
  toLocalMap(): JsonMap {
    const { isDefault: _default, fitmentProfileComplete: _complete, ...facts } = this
    return facts
  }

  get displayName() {
    const name = [this.makeName, this.modelName, this.variantName].filter(Boolean).join(' ')
    return this.nickname ? `${this.nickname} • ${name}` : name
  }

  /** What tells this car from another one: each fact with its label. */
  get details(): [label: string, value: string][] {
    // The size stands in only when there is no engine code.
    const engine = this.engineCode || this.engineSize
    const details: [string, string][] = [
      ['سنة ', String(this.yearValue)],
      ['لوحة: ', this.plateNumber],
      ['محرك: ', engine],
      ['', transmissionLabel(this.transmissionType)],
    ]
    return details.filter(([, value]) => value)
  }

  get subtitle() {
    return this.details.map(detail => detail.join('')).join('  •  ')
  }
}

/** The car that counts when none was chosen: the default one, else the first. */
export const defaultVehicle = (vehicles: readonly VehicleModel[] = []): VehicleModel | undefined =>
  vehicles.find(vehicle => vehicle.isDefault) ?? vehicles[0]

/** A make or a model, with the name by which people who write Latin letters look for it. */
export class VehicleLookupItem extends LookupItem {
  constructor(
    id: number,
    name: string,
    readonly nameEn: string,
  ) {
    super(id, name)
  }

  static listOf(maps: readonly JsonMap[]) {
    return maps
      .map(map => {
        // An id that cannot be read as a whole number becomes 0, and the filter below then drops
        // the entry, as it does one whose name is blank.
        const { id, name } = LookupItem.fromJson({ ...map, id: toWhole(map.id) ?? 0 })
        return new VehicleLookupItem(id, name.trim(), firstText(map, 'name_en', 'nameEn'))
      })
      .filter(item => item.id > 0 && item.name)
  }
}

/** One of the forms in which a model was sold: its trim and engine. */
export class VehicleVariantModel {
  constructor(
    readonly id: number,
    readonly name: string,
    readonly yearFrom: number | null = null,
    readonly yearTo: number | null = null,
    readonly engineCode = '',
    readonly engineName = '',
    readonly engineDisplacementCc: number | null = null,
    readonly fuelType = '',
    readonly transmissionType = '',
  ) {}

  /**
   * Each fact is looked for under the server's spelling first, then in camel case. A missing id
   * becomes 0, which the repository filters out.
   */
  static fromApi(map: JsonMap) {
    const whole = (...keys: string[]) => firstWhole(map, ...keys)
    return new VehicleVariantModel(
      whole('id') ?? 0,
      firstText(map, 'trim_name', 'trimName', 'name'),
      whole('year_from', 'yearFrom'),
      whole('year_to', 'yearTo'),
      firstText(map, 'engine_code', 'engineCode'),
      firstText(map, 'engine_name', 'engineName'),
      whole('engine_displacement_cc', 'engineDisplacementCc'),
      firstText(map, 'fuel_type', 'fuelType'),
      firstText(map, 'transmission_type', 'transmissionType'),
    )
  }

  /** A missing year leaves that side open. */
  wasSoldIn(year: number) {
    // The year itself replaces a missing bound, so that comparison holds: with 2015 and no end,
    // 2020 passes as 2015 <= 2020 and 2020 >= 2020, while 2014 fails.
    return (this.yearFrom ?? year) <= year && (this.yearTo ?? year) >= year
  }

  get displayLabel() {
    const { yearFrom, yearTo, engineCode, engineDisplacementCc } = this
    // 2015 to 2019 gives '2015-2019', and 2015 without an end gives '2015+'. With neither year
    // only '+' is left, which is dropped below.
    const years = toText(yearFrom) + (yearTo === null ? '+' : `-${yearTo}`)
    const parts = [
      this.name,
      years === '+' ? '' : years,
      engineCode && `محرك ${engineCode}`,
      engineDisplacementCc && `${engineDisplacementCc}CC`,
      transmissionLabel(this.transmissionType),
    ]
    return parts.filter(Boolean).join(' • ')
  }
}

export interface OdometerReadingModel {
  value: number
  source: string
  recordedAt: Date | null
  note: string
}

/**
 * A reading without a readable value counts as 0.
 */
export const readOdometerReading = (map: JsonMap): OdometerReadingModel => ({
  value: toWhole(map.value) ?? 0,
  source: firstText(map, 'source'),
  recordedAt: toDate(first(map, 'recordedAt', 'recorded_at')),
  note: firstText(map, 'note'),
})

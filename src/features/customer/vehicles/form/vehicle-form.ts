import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { normalizeVin, type VehicleInput } from '@/data/vehicles/vehicle-input'
import { transmissionLabel, type VehicleModel, type VehicleVariantModel } from '@/data/vehicles/vehicle-models'
import { number, optional } from '@/ui/fields/checks'

interface Named {
  id: number
  name: string
}

/** A variant, with what it says of the engine. */
interface ChosenVariant extends Named {
  label: string
  engineCode: string
  engineSize: string
  fuelType: string
  transmissionType: string
}

/** What stands in the form. It is plain data, so that it can be kept while the person looks at something else. */
export interface VehicleForm {
  make: Named | null
  model: Named | null
  year: number | null
  variant: ChosenVariant | null
  nickname: string
  plateNumber: string
  vin: string
  color: string
  odometer: string
  engineSize: string
  engineCode: string
  fuelType: string
  transmissionType: string
  notes: string
  isDefault: boolean
}

export const emptyForm: VehicleForm = {
  make: null,
  model: null,
  year: null,
  variant: null,
  nickname: '',
  plateNumber: '',
  vin: '',
  color: '',
  odometer: '',
  engineSize: '',
  engineCode: '',
  fuelType: '',
  transmissionType: '',
  notes: '',
  isDefault: false,
}

export const fuelTypes = [
  { value: 'GASOLINE', label: 'بنزين', others: ['PETROL'] },
  { value: 'DIESEL', label: 'ديزل', others: [] },
  { value: 'HYBRID', label: 'هايبرد', others: [] },
  { value: 'ELECTRIC', label: 'كهرباء', others: ['EV'] },
]

export const transmissionTypes = [
  { value: 'AUTOMATIC', others: ['AUTO', 'A/T', 'اوتوماتيك'] },
  { value: 'MANUAL', others: ['M/T'] },
  { value: 'CVT', others: [] },
  { value: 'DCT', others: [] },
  { value: 'SEMI_AUTOMATIC', others: [] },
].map(type => ({ ...type, label: transmissionLabel(type.value) }))

/** The form's own code for a type, however it was written; empty when the form does not know it. */
function codeOf(types: readonly { value: string; label: string; others: string[] }[], written: string) {
  const text = written.trim().toUpperCase()
  return types.find(({ value, label, others }) => [value, label, ...others].includes(text))?.value ?? ''
}

export const formOf = (vehicle: VehicleModel): VehicleForm => {
  const { makeId, makeName, modelId, modelName, variantId, variantName, odometerValue } = vehicle
  const engine = {
    engineCode: vehicle.engineCode,
    engineSize: vehicle.engineSize,
    // A type that has no choice in the form must outlive the change of something else.
    fuelType: codeOf(fuelTypes, vehicle.fuelType) || vehicle.fuelType,
    transmissionType: codeOf(transmissionTypes, vehicle.transmissionType) || vehicle.transmissionType,
  }
  return {
    ...engine,
    make: makeId ? { id: makeId, name: makeName } : null,
    model: modelId ? { id: modelId, name: modelName } : null,
    year: vehicle.yearValue || null,
    variant: variantId ? { ...engine, id: variantId, name: variantName, label: variantName } : null,
    nickname: vehicle.nickname,
    plateNumber: vehicle.plateNumber,
    vin: vehicle.vin,
    color: vehicle.color,
    odometer: String(odometerValue ?? ''),
    notes: vehicle.notes,
    isDefault: vehicle.isDefault,
  }
}

function chosenVariant(variant: VehicleVariantModel): ChosenVariant {
  const { id, name, displayLabel, engineCode, engineDisplacementCc: cc } = variant
  return {
    id,
    name,
    label: displayLabel,
    engineCode,
    engineSize: cc ? `${(cc / 1000).toFixed(1)}L` : '',
    fuelType: codeOf(fuelTypes, variant.fuelType),
    transmissionType: codeOf(transmissionTypes, variant.transmissionType),
  }
}

/** The saved variant as the catalogue has it, which tells what it filled in from what the person wrote. */
export function withCatalogue(form: VehicleForm, variants: readonly VehicleVariantModel[] = []): VehicleForm {
  const known = variants.find(({ id }) => id === form.variant?.id)
  return known ? { ...form, variant: chosenVariant(known) } : form
}

const engineFields = ['engineCode', 'engineSize', 'fuelType', 'transmissionType'] as const

/** Without the variant, and without what it filled in: the engine of one car must not stay on another. */
function withoutVariant(form: VehicleForm): VehicleForm {
  const filled = engineFields.filter(field => form.variant?.[field] === form[field])
  return { ...form, variant: null, ...Object.fromEntries(filled.map(field => [field, ''])) }
}

export function withMake(form: VehicleForm, { id, name }: Named): VehicleForm {
  return form.make?.id === id ? form : { ...withoutVariant(form), make: { id, name }, model: null, year: null }
}

export function withModel(form: VehicleForm, { id, name }: Named): VehicleForm {
  return form.model?.id === id ? form : { ...withoutVariant(form), model: { id, name }, year: null }
}

export function withYear(form: VehicleForm, year: number): VehicleForm {
  return form.year === year ? form : { ...withoutVariant(form), year }
}

export function withVariant(form: VehicleForm, variant: VehicleVariantModel | null): VehicleForm {
  const bare = withoutVariant(form)
  if (!variant) return bare
  const chosen = chosenVariant(variant)
  return {
    ...bare,
    variant: chosen,
    engineCode: chosen.engineCode || bare.engineCode,
    engineSize: bare.engineSize.trim() ? bare.engineSize : chosen.engineSize,
    fuelType: chosen.fuelType || bare.fuelType,
    transmissionType: chosen.transmissionType || bare.transmissionType,
  }
}

/** Whether enough is known of the car to judge every part exactly. */
export const isFitmentComplete = ({ variant, engineCode, transmissionType }: VehicleForm) =>
  Boolean(variant && engineCode.trim() && transmissionType)

/** A reading of the counter, however the digits are written; nothing when it is none. */
export function odometerReading(typed: string) {
  const value = parseTypedNumber(typed)
  return value !== null && value >= 0 && Number.isSafeInteger(value) ? value : null
}

/** Says too when a point stands for the thousands: "150.000" would be kept as 150. */
export const checkReading = (message: string) => number({ whole: true, min: 0, message })

/** What is wrong, by field, in the order of the form. */
export function errorsIn(form: VehicleForm) {
  const vin = normalizeVin(form.vin)
  return {
    make: form.make ? undefined : 'شركة المركبة مطلوبة',
    model: form.model ? undefined : 'الموديل مطلوب',
    year: form.year ? undefined : 'سنة الصنع مطلوبة',
    vin: vin && !/^[A-HJ-NPR-Z0-9]{17}$/.test(vin) ? 'رقم الهيكل يجب أن يتكون من 17 خانة صحيحة' : undefined,
    odometer: optional(checkReading('قراءة العداد غير صحيحة'))(form.odometer, null) || undefined,
  }
}

const savedAs: Partial<Record<string, keyof VehicleInput>> = {
  make: 'makeId',
  model: 'modelId',
  year: 'yearValue',
  variant: 'variantId',
  odometer: 'odometerValue',
}

/** What is saved; nothing while the car itself is not chosen. Of a saved car only the `changes` are. */
export function inputOf(form: VehicleForm, id?: string, changes: Partial<VehicleForm> = {}): VehicleInput | null {
  const { make, model, year, variant, odometer, isDefault, nickname, plateNumber, vin, color, notes, ...more } = form
  const { engineSize, engineCode, fuelType, transmissionType, ...rest } = more
  if (!make || !model || !year) return null
  return {
    ...nothingLeft(rest),
    ...{ isDefault, nickname, plateNumber, vin, color, notes, engineSize, engineCode, fuelType, transmissionType },
    id,
    ...(id && { changed: Object.keys(changes).map(name => savedAs[name] ?? (name as keyof VehicleInput)) }),
    makeId: make.id,
    makeName: make.name,
    modelId: model.id,
    modelName: model.name,
    variantId: variant?.id,
    variantName: variant?.name,
    yearValue: year,
    odometerValue: odometerReading(odometer),
  }
}

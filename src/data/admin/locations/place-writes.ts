import { parseTypedNumber } from '@/core/format/number'
import type { JsonMap } from '@/core/read/read'
import type { AdminLocationsRepository } from './admin-locations-repository'
import type { AdminPlace, PlaceLevel } from './admin-place'
import { noParents, type Parents } from './place-tree'

type Repository = AdminLocationsRepository

/** What the form of a place starts with: the stored place, or for a new one the parents that the list is narrowed to. */
export function placeForm(place?: AdminPlace, parents: Parents = noParents) {
  const { stateId, cityId, districtId } = place ?? parents
  return {
    stateId,
    cityId,
    districtId,
    name: place?.name ?? '',
    nameEn: place?.nameEn ?? '',
    code: place?.code ?? '',
    fee: place?.hasFee ? String(place.fee) : '',
    minDays: String(place?.minDays ?? 1),
    maxDays: String(place?.maxDays ?? 3),
    isActive: place?.isActive ?? true,
    isDeliveryAvailable: place?.isDeliveryAvailable ?? true,
  }
}
export type PlaceForm = ReturnType<typeof placeForm>

const feeOf = (form: PlaceForm) => parseTypedNumber(form.fee) ?? 0
const daysOf = (form: PlaceForm) => ({
  estimatedMinDays: parseTypedNumber(form.minDays) ?? 1,
  estimatedMaxDays: parseTypedNumber(form.maxDays) ?? 3,
})

/** Keys that are undefined are not sent. */
function bodyOf(level: PlaceLevel, form: PlaceForm, stored?: AdminPlace): JsonMap {
  // The server keeps what a change leaves out, so a text that was removed goes as an empty one.
  const optional = (name: 'nameEn' | 'code') => form[name].trim() || (stored?.[name] ? '' : undefined)
  const names = { nameAr: form.name.trim(), nameEn: optional('nameEn') }
  const { isActive } = form
  const code = optional('code')
  if (level === 'states') return { ...names, code, isActive }
  if (level === 'cities') return { stateId: form.stateId ?? undefined, ...names, code, isActive }
  if (level !== 'zones') return { ...names, isActive }

  const days = daysOf(form)
  const isMadeUp = (name: 'minDays' | 'maxDays') => stored?.[name] === null && form[name] === placeForm()[name]
  return {
    cityId: form.cityId,
    districtId: form.districtId ?? (stored?.districtId ? null : undefined),
    ...names,
    code,
    deliveryFee: feeOf(form),
    currency: stored?.currency ?? 'YER',
    estimatedMinDays: isMadeUp('minDays') ? undefined : days.estimatedMinDays,
    estimatedMaxDays: isMadeUp('maxDays') ? undefined : days.estimatedMaxDays,
    isActive,
  }
}

const calls = {
  states: { update: 'updateState', remove: 'deleteState' },
  cities: { update: 'updateCity', remove: 'deleteCity' },
  districts: { update: 'updateDistrict', remove: 'deleteDistrict' },
  areas: { update: 'updateArea', remove: 'deleteArea' },
  zones: { update: 'updateDeliveryZone', remove: 'deleteDeliveryZone' },
} as const

function createPlace(repository: Repository, level: PlaceLevel, form: PlaceForm) {
  const body = bodyOf(level, form)
  if (level === 'districts') return repository.createDistrict(form.cityId ?? 0, body)
  if (level === 'areas') return repository.createArea(form.districtId ?? 0, body)
  if (level === 'zones') return repository.createDeliveryZone(body)
  return level === 'cities' ? repository.createCity(body) : repository.createState(body)
}

export const removePlace = (repository: Repository, level: PlaceLevel, id: number) =>
  repository[calls[level].remove](id)

const lists = {
  states: 'states',
  cities: 'cities',
  districts: 'districts',
  areas: 'areas',
  zones: 'deliveryZones',
} as const

/**
 * What the form changed in a place, with the rest as the server holds it at this moment. A second try of the same form
 * hands on what the first has `touched`: a value that was put back is a change too.
 */
export async function withNewest(
  repository: Repository,
  level: PlaceLevel,
  stored: AdminPlace,
  form: PlaceForm,
  touched = new Set<string>(),
) {
  const place = (await repository[lists[level]]({ fresh: true })).find(one => one.id === stored.id) ?? stored
  const begun = placeForm(stored)
  for (const [name, value] of Object.entries(form)) if (value !== begun[name as keyof PlaceForm]) touched.add(name)
  const changes = Object.entries(form).filter(([name]) => touched.has(name))
  return { place, form: { ...placeForm(place), ...Object.fromEntries(changes) } }
}

export async function togglePlace(repository: Repository, level: PlaceLevel, stored: AdminPlace) {
  const { place, form } = await withNewest(repository, level, stored, {
    ...placeForm(stored),
    isActive: !stored.isActive,
  })
  const withoutDays = { ...bodyOf(level, form, place), estimatedMinDays: undefined, estimatedMaxDays: undefined }
  return repository[calls[level].update](place.id, withoutDays)
}

export const saveCityFee = (repository: Repository, cityId: number, form: PlaceForm) =>
  repository.saveCityDeliveryFee(cityId, feeOf(form), {
    isDeliveryAvailable: form.isDeliveryAvailable,
    ...daysOf(form),
  })

/**
 * The save of one opened form. A city and its fee are two writes, so it remembers the city that it made: when only the
 * fee failed, the next try does not add the city again.
 */
export function placeSaver(
  repository: Repository,
  level: PlaceLevel,
  known: readonly AdminPlace[],
  stored?: AdminPlace,
) {
  const touched = new Set<string>()
  let id = stored?.id ?? null
  let made: PlaceForm | undefined
  let knownFee = stored?.hasFee ? stored.fee : null

  // Not every server answers with the new city's id.
  const findMade = async ({ stateId, name }: PlaceForm) => {
    const alike = (await repository.cities()).filter(city => city.stateId === stateId && city.name === name.trim())
    const city = alike.find(city => !known.some(old => old.id === city.id))
    if (!city) throw new Error('أُضيفت المدينة، لكن تعذر حفظ رسومها. حددها من تبويب الرسوم.')
    return city.id
  }

  return async (typed: PlaceForm) => {
    const { place, form } = stored
      ? await withNewest(repository, level, stored, typed, touched)
      : { place: stored, form: typed }
    if (made) id ??= await findMade(made)
    if (id === null) {
      id = await createPlace(repository, level, form)
      made = form
    } else await repository[calls[level].update](id, bodyOf(level, form, place))

    if (level !== 'cities' || !form.fee.trim() || feeOf(form) === knownFee) return
    // Should the answer be lost, the old fee typed again is a change too.
    knownFee = null
    await saveCityFee(repository, id ?? (await findMade(form)), form)
  }
}

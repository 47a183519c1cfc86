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

export function togglePlace(repository: Repository, level: PlaceLevel, place: AdminPlace) {
  const body = bodyOf(level, { ...placeForm(place), isActive: !place.isActive }, place)
  const withoutDays = { ...body, estimatedMinDays: undefined, estimatedMaxDays: undefined }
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

  return async (form: PlaceForm) => {
    if (made) id ??= await findMade(made)
    if (id === null) {
      id = await createPlace(repository, level, form)
      made = form
    } else await repository[calls[level].update](id, bodyOf(level, form, stored))

    if (level !== 'cities' || !form.fee.trim() || feeOf(form) === knownFee) return
    // Should the answer be lost, the old fee typed again is a change too.
    knownFee = null
    await saveCityFee(repository, id ?? (await findMade(form)), form)
  }
}

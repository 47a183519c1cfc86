import { parseTypedNumber } from '@/core/format/number'
import type { JsonMap } from '@/core/read/read'
import { followUp } from '@/core/saving/write-or-confirm'
import { wholeRecord } from '@/data/edits'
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

type Changes = Partial<PlaceForm>

/**
 * Sends a place whole: what the form changed, with the rest as the server holds it at the moment of each try. Gives the
 * place as it is then.
 */
async function saveWhole(
  repository: Repository,
  level: PlaceLevel,
  stored: AdminPlace,
  changes: Changes,
  send: (id: number, data: () => Promise<JsonMap>) => Promise<unknown>,
  toBody: (form: PlaceForm, place: AdminPlace) => JsonMap,
) {
  let saved = { place: stored, form: placeForm(stored) }
  const read = async () => {
    const place = (await repository[lists[level]]({ fresh: true })).find(one => one.id === stored.id) ?? stored
    saved = { place, form: placeForm(place) }
    return saved.form
  }
  const merged = (form: PlaceForm) => {
    saved.form = form
    return toBody(form, saved.place)
  }
  const names = Object.keys(changes) as (keyof PlaceForm)[]
  await send(stored.id, wholeRecord(read, { ...placeForm(stored), ...changes }, names, { toBody: merged }))
  return savedPlace(saved.place, saved.form)
}

/** The place as it is once the form is saved. */
const savedPlace = (place: AdminPlace, form: PlaceForm): AdminPlace => ({
  ...place,
  ...form,
  name: form.name.trim(),
  nameEn: form.nameEn.trim(),
  code: form.code.trim(),
  fee: feeOf(form),
  hasFee: Boolean(form.fee.trim()),
  minDays: parseTypedNumber(form.minDays),
  maxDays: parseTypedNumber(form.maxDays),
})

export async function togglePlace(repository: Repository, level: PlaceLevel, stored: AdminPlace) {
  const isActive = !stored.isActive
  const withoutDays = (form: PlaceForm, place: AdminPlace) => ({
    ...bodyOf(level, form, place),
    estimatedMinDays: undefined,
    estimatedMaxDays: undefined,
  })
  await saveWhole(repository, level, stored, { isActive }, repository[calls[level].update], withoutDays)
  return { ...stored, isActive }
}

const feeBody = (form: PlaceForm) => ({
  deliveryFee: feeOf(form),
  currency: 'YER',
  isDeliveryAvailable: form.isDeliveryAvailable,
  ...daysOf(form),
})

export const editCityFee = (repository: Repository, city: AdminPlace, changes: Changes) =>
  saveWhole(repository, 'cities', city, changes, repository.putCityFee, feeBody)

export async function editPlace(repository: Repository, level: PlaceLevel, stored: AdminPlace, changes: Changes) {
  const update = repository[calls[level].update]
  const saved = await saveWhole(repository, level, stored, changes, update, (form, place) => bodyOf(level, form, place))
  const { fee } = changes
  return level === 'cities' && fee !== undefined ? editCityFee(repository, saved, { fee }) : saved
}

/** A new city's fee is a second write. When only that fails, the reason comes back, with the city and the typed fee. */
export async function addPlace(
  repository: Repository,
  level: PlaceLevel,
  known: readonly AdminPlace[],
  form: PlaceForm,
): Promise<{ reason: string; city?: AdminPlace; fee: string } | null> {
  const id = await createPlace(repository, level, form)
  if (level !== 'cities' || !form.fee.trim()) return null

  // Not every server answers with the new city's id.
  const isNew = (city: AdminPlace) =>
    city.stateId === form.stateId && city.name === form.name.trim() && !known.some(old => old.id === city.id)
  const find = async () =>
    (await repository.cities({ fresh: true })).find(city => (id === null ? isNew(city) : city.id === id))
  async function saveFee() {
    const city = await find()
    if (!city) throw new Error('حددها من تبويب الرسوم.')
    await editCityFee(repository, city, { fee: form.fee })
  }
  const reason = await followUp(saveFee())
  return reason === undefined ? null : { reason, city: await find().catch(() => undefined), fee: form.fee }
}

/*
 * Turns what the office typed about a place into requests. An edit goes from placeForm through
 * saveWhole, which reads the place again, lays the changes over it and has bodyOf or feeBody build
 * the request. A city's fee is a second request after the city's own, so editPlace and addPlace
 * can end half done and then return a FeeLeft instead of throwing. Adding a place skips saveWhole,
 * as there is nothing stored to merge with.
 */
import { parseTypedNumber } from '@/core/format/number'
import { passWhenGone } from '@/core/http/api-exception'
import { nothingLeft } from '@/core/http/body'
import type { JsonMap } from '@/core/read/read'
import { followUp } from '@/core/saving/write-or-confirm'
import { isUnchanged, wholeRecord } from '@/data/edits'
import type { AdminLocationsRepository } from './admin-locations-repository'
import type { AdminPlace, PlaceLevel } from './admin-place'
import { noParents, type Parents } from './place-tree'

type Repository = AdminLocationsRepository

/** What the form of a place starts with: the stored place, or for a new one the parents that the list is narrowed to. */
export function placeForm(place?: AdminPlace, parents: Parents = noParents) {
  const { stateId, cityId, districtId } = place ?? parents
  // A stored place outweighs the parents given. Days it does not tell appear as 1 and 3, which
  // bodyOf must later recognise as filled in; a missing fee stays empty so that it does not look
  // like free delivery.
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

/**
 * Takes Arabic digits too: '١٥٠٠٫٥' gives 1500.5. Text without a number counts as 0, so whether a
 * fee was typed at all must be asked of the text.
 */
const feeOf = ({ fee }: Pick<PlaceForm, 'fee'>) => parseTypedNumber(fee) ?? 0
const daysOf = ({ minDays, maxDays }: Pick<PlaceForm, 'minDays' | 'maxDays'>) => ({
  estimatedMinDays: parseTypedNumber(minDays) ?? 1,
  estimatedMaxDays: parseTypedNumber(maxDays) ?? 3,
})

/** Keys that are undefined are not sent. */
function bodyOf(level: PlaceLevel, form: PlaceForm, stored?: AdminPlace): JsonMap {
  // The server keeps what a change leaves out, so a text that was removed goes as an empty one.
  const optional = (name: 'nameEn' | 'code') => form[name].trim() || (stored?.[name] ? '' : undefined)
  // The form's fields are taken out one by one until rest is empty. A field added to placeForm but
  // not handled here would end up in rest and so reach nothingLeft.
  const { stateId, cityId, districtId, name, nameEn: _, code: __, isActive, ...terms } = form
  // Whether it is delivered to a city goes with its fee.
  const { fee, minDays, maxDays, isDeliveryAvailable: ___, ...rest } = terms
  const names = { ...nothingLeft(rest), nameAr: name.trim(), nameEn: optional('nameEn') }
  const code = optional('code')
  // States have no parent to send, and cities send theirs. Districts and areas send neither parent
  // nor code: their parent is in the path when they are created.
  if (level === 'states') return { ...names, code, isActive }
  if (level === 'cities') return { stateId: stateId ?? undefined, ...names, code, isActive }
  if (level !== 'zones') return { ...names, isActive }

  const days = daysOf({ minDays, maxDays })
  // True where the stored zone has no such day and the form still shows the default. With minDays
  // null and '1' in the form the key is left out, so an edit of the fee does not store an invented
  // day.
  const isMadeUp = (name: 'minDays' | 'maxDays') => stored?.[name] === null && form[name] === placeForm()[name]
  // A zone that loses its district sends null, which widens it to the whole city; one that never
  // had a district leaves the key out.
  return {
    cityId,
    districtId: districtId ?? (stored?.districtId ? null : undefined),
    ...names,
    code,
    deliveryFee: feeOf({ fee }),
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

/**
 * The parent of a district or an area goes in the path, so the form must have it chosen; without
 * one the path gets 0.
 */
function createPlace(repository: Repository, level: PlaceLevel, form: PlaceForm) {
  const body = bodyOf(level, form)
  if (level === 'districts') return repository.createDistrict(form.cityId ?? 0, body)
  if (level === 'areas') return repository.createArea(form.districtId ?? 0, body)
  if (level === 'zones') return repository.createDeliveryZone(body)
  return level === 'cities' ? repository.createCity(body) : repository.createState(body)
}

export const removePlace = (repository: Repository, level: PlaceLevel, id: number) =>
  repository[calls[level].remove](id).catch(passWhenGone)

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
  // Without changes no request is made, not even a read.
  if (isUnchanged(changes)) return stored
  // Shared by the steps below: read fills it at each try, merged puts the final form in, and the
  // result is made from both. It therefore describes the last try, not the first.
  let saved = { place: stored, form: placeForm(stored) }
  const read = async () => {
    // A place that is no longer in the list is taken as it was when the edit began.
    const place = (await repository[lists[level]]()).find(one => one.id === stored.id) ?? stored
    saved = { place, form: placeForm(place) }
    return saved.form
  }
  // The body needs the place just read, not the old copy: whether a removed text is sent as empty
  // depends on what is stored now.
  const merged = (form: PlaceForm) => {
    saved.form = form
    return toBody(form, saved.place)
  }
  // Only these fields come from the form. If a colleague changed a zone's fee while its name was
  // edited here, the new fee is read and sent back unchanged.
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

/**
 * The days are left out of the body, so the server keeps its own and the form's 1 and 3 are never
 * stored by a toggle. The result is the place in hand with its state turned, not the one read on
 * the way.
 */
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

type Terms = Pick<PlaceForm, 'fee' | 'minDays' | 'maxDays' | 'isDeliveryAvailable'>

/**
 * The fee's request carries the whole terms. Availability comes from the form just read, so a new
 * fee does not switch delivery back on.
 */
const feeBody = ({ isDeliveryAvailable, ...terms }: Terms) => ({
  deliveryFee: feeOf(terms),
  currency: 'YER',
  isDeliveryAvailable,
  ...daysOf(terms),
})

export const editCityFee = (repository: Repository, city: AdminPlace, changes: Changes) =>
  saveWhole(repository, 'cities', city, changes, repository.putCityFee, feeBody)

/** A city stands, but not the fee that was typed with it: that is a write of its own. */
export interface FeeLeft {
  reason: string
  /**
   * Absent when the city could not be found again.
   */
  city?: AdminPlace
  fee: string
}

/** Gives the place as it is then. */
export async function editPlace(
  repository: Repository,
  level: PlaceLevel,
  stored: AdminPlace,
  changes: Changes,
): Promise<{ place: AdminPlace; left?: FeeLeft }> {
  // For a city the fee is split off, as bodyOf sends none for that level. A zone's fee stays among
  // its changes and goes in the one request.
  const { fee, ...own } = changes
  const isCityWithFee = level === 'cities' && fee !== undefined
  const update = repository[calls[level].update]
  const place = await saveWhole(repository, level, stored, isCityWithFee ? own : changes, update, (form, place) =>
    bodyOf(level, form, place),
  )
  if (!isCityWithFee) return { place }
  // Starts only once the city itself is saved, and from the place as that left it.
  const saving = editCityFee(repository, place, { fee })
  // With the fee alone nothing has been saved yet.
  const reason = isUnchanged(own) ? undefined : await followUp(saving)
  // If only the fee was changed, reason is undefined and this await throws a failure to the
  // caller. Otherwise a failure has become the reason, and the saved city is returned with the
  // typed fee.
  return reason === undefined ? { place: await saving } : { place, left: { reason, city: place, fee } }
}

export async function addPlace(
  repository: Repository,
  level: PlaceLevel,
  known: readonly AdminPlace[],
  form: PlaceForm,
): Promise<FeeLeft | undefined> {
  const id = await createPlace(repository, level, form)
  // A blank fee leaves the city without one; '0' is not blank and is written as free delivery.
  if (level !== 'cities' || !form.fee.trim()) return

  // Not every server answers with the new city's id.
  const isNew = (city: AdminPlace) =>
    city.stateId === form.stateId && city.name === form.name.trim() && !known.some(old => old.id === city.id)
  // Without an id the new city is the one with the form's governorate and trimmed name that was
  // not in known, so known must be a list read before the city was created.
  const find = async () => (await repository.cities()).find(city => (id === null ? isNew(city) : city.id === id))
  async function saveFee() {
    const city = await find()
    if (!city) throw new Error('حددها من تبويب الرسوم.')
    await editCityFee(repository, city, { fee: form.fee })
  }
  // The city exists by now, so a failure here is returned and not thrown. The second search may
  // fail as well and then only leaves city undefined.
  const reason = await followUp(saveFee())
  return reason === undefined ? undefined : { reason, city: await find().catch(() => undefined), fee: form.fee }
}

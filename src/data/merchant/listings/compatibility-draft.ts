import { nothingLeft } from '@/core/http/body'
import { firstText, firstWhole, type JsonMap, toWhole } from '@/core/read/read'

/** One car that a part fits, as the merchant edits it. */
export type CompatibilityDraft = ReturnType<typeof readDraft>

const nameOf = (row: JsonMap, thing: 'make' | 'model') =>
  firstText(row, `${thing}Name`, thing, `${thing}.nameAr`, `${thing}.nameEn`, `${thing}.name`)

function readDraft(row: JsonMap) {
  return {
    makeId: firstText(row, 'makeId'),
    modelId: firstText(row, 'modelId'),
    makeName: nameOf(row, 'make'),
    modelName: nameOf(row, 'model'),
    /** A stored row may have none, and then goes back without one. */
    yearFrom: firstWhole(row, 'yearFrom'),
    yearTo: firstWhole(row, 'yearTo'),
    engineCode: firstText(row, 'engineCode'),
  }
}

export const CompatibilityDraft = { fromMap: readDraft }

/** The row for the server; `failure` is thrown when its make or model has no number. */
export function compatibilityBody(car: Omit<CompatibilityDraft, 'makeName' | 'modelName'>, failure: string) {
  const { makeId, modelId, yearFrom, yearTo, engineCode, ...rest } = car
  const [make, model] = [toWhole(makeId), toWhole(modelId)]
  if (make === null || model === null) throw new Error(failure)
  return {
    ...nothingLeft(rest),
    makeId: make,
    modelId: model,
    yearFrom: yearFrom ?? undefined,
    yearTo: yearTo ?? undefined,
    engineCode: engineCode.trim() || undefined,
  }
}

/** The same car and years, whatever the engine. */
export const sameKey = (one: CompatibilityDraft, other: CompatibilityDraft) =>
  (['makeId', 'modelId', 'yearFrom', 'yearTo'] as const).every(key => one[key] === other[key])

export const isSameCar = (one: CompatibilityDraft, other: CompatibilityDraft) =>
  sameKey(one, other) && one.engineCode === other.engineCode

/** A step of editing the list: `from` goes, `to` comes in its place or, without one, at the end. */
export interface CarEdit {
  from: CompatibilityDraft | null
  to: CompatibilityDraft | null
}

/** The list as it is now, with the person's own steps. What a colleague has added or removed meanwhile stands. */
export const editCars = (cars: readonly CompatibilityDraft[], edits: readonly CarEdit[]) =>
  edits.reduce<readonly CompatibilityDraft[]>((list, { from, to }) => {
    const at = from ? list.findIndex(car => isSameCar(car, from)) : -1
    const others = list.filter((_, index) => index !== at)
    if (!to || others.some(car => isSameCar(car, to))) return others
    return at < 0 ? [...others, to] : [...others.slice(0, at), to, ...others.slice(at)]
  }, cars)

/** "تويوتا هايلكس 2016-2020 2GD، تويوتا برادو 2012" */
export const compatibilityTextOf = (drafts: readonly CompatibilityDraft[]) =>
  drafts
    .map(({ makeName, modelName, yearFrom, yearTo, engineCode }) => {
      const years = yearFrom && [yearFrom, yearTo].filter(Boolean).join('-')
      return [makeName, modelName, years, engineCode].filter(Boolean).join(' ')
    })
    .filter(Boolean)
    .join('، ')

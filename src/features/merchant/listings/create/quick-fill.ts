import { first, isMap, type JsonMap, parsed, toMaps, toText, toWhole } from '@/core/read/read'
import type { MerchantProductLookupResult } from '@/data/merchant/listings/catalog-models'
import { CompatibilityDraft } from '@/data/merchant/listings/compatibility-draft'
import { emptyListing, type ListingValues } from '../form/listing-values'

type Filled = Partial<ListingValues>

/** What a scanned or typed code fills in, and what is said about it. A link is never opened. */
export async function quickFill(code: string, lookUp: (code: string) => Promise<MerchantProductLookupResult | null>) {
  const outcome = (filled: Filled, message: string) => {
    // The product of an earlier code never stays: the listing would sell another part than its title says.
    const existingProductId = String(toWhole(filled.existingProductId) ?? '')
    const carsAreFixed = Boolean(existingProductId && filled.cars?.length)
    return { filled: { ...filled, existingProductId, carsAreFixed }, message }
  }

  const payload = payloadIn(code)
  if (payload) return outcome(fromPayload(payload), 'تمت تعبئة بيانات المنتج من الكود.')

  const isLink = /^https?:\/\/[^/?#]*\//.test(code)
  try {
    const product = await lookUp(code)
    if (product)
      return outcome(
        fromProduct(product),
        isLink
          ? 'تم قراءة الرابط ككود فقط وتعبئة بيانات المنتج المتوفرة.'
          : 'تم العثور على المنتج وتعبئة بياناته المتوفرة.',
      )
    return outcome(
      { partNumber: code },
      isLink
        ? 'تم قراءة الرابط ككود فقط. لم يتم العثور على المنتج في الكتالوج، أكمل البيانات يدوياً.'
        : 'تم قراءة الكود، لكن لم يتم العثور على المنتج في الكتالوج. أكمل البيانات يدوياً.',
    )
  } catch {
    return outcome({ partNumber: code }, 'تعذر البحث عن الكود حالياً. أكمل البيانات يدوياً.')
  }
}

/** What the form changes for a new code. All that an earlier code brought goes: it describes another part. */
export const changesFor = (filled: Filled, { fromCode }: ListingValues): Filled => ({
  ...Object.fromEntries(Object.entries(emptyListing).filter(([name]) => fromCode.includes(name))),
  ...filled,
  fromCode: Object.keys(filled),
})

/** Whether the form is about another part once the code has changed it. */
export const isOtherPart = (code: string, { title, partNumber }: Filled, now: ListingValues) =>
  Boolean(now.title) &&
  ![code, partNumber].some(one => one?.toLowerCase() === now.partNumber.toLowerCase()) &&
  // Of an unknown code only its number tells.
  (title === undefined ? now.partNumber !== '' : title !== now.title)

function payloadIn(code: string) {
  const value = parsed(code)
  return isMap(value) ? value : null
}

const withCars = (cars: CompatibilityDraft[]) =>
  cars.map(car => ({ ...car, yearFrom: car.yearFrom ?? new Date().getFullYear() }))

function fromProduct(product: MerchantProductLookupResult): Filled {
  const { id, nameAr, categoryId, partBrandId, sku, condition, description, compatibilities } = product
  const texts = {
    existingProductId: id,
    title: nameAr,
    categoryId,
    partBrandId,
    partNumber: sku,
    condition,
    description,
  }
  return {
    ...Object.fromEntries(Object.entries(texts).filter(([, text]) => text)),
    ...(compatibilities.length > 0 && { cars: compatibilities }),
  }
}

const payloadKeys = {
  existingProductId: ['id', 'productId'],
  title: ['nameAr', 'name'],
  categoryId: ['categoryId'],
  partBrandId: ['partBrandId', 'manufacturerId'],
  partNumber: ['partNumber', 'oemNumber', 'sku'],
  description: ['description'],
}

function fromPayload(payload: JsonMap): Filled {
  const given = Object.entries(payloadKeys).flatMap(([field, keys]) => {
    const value = first(payload, ...keys)
    return value === undefined ? [] : [[field, toText(value)]]
  })
  const cars = first(payload, 'compatibilities', 'compatibility')
  return {
    ...Object.fromEntries(given),
    ...(Array.isArray(cars) && { cars: withCars(toMaps(cars).map(CompatibilityDraft.fromMap)) }),
  }
}

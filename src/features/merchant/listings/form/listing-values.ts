import { formatMoney, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { toWhole } from '@/core/read/read'
import { personalDraft } from '@/data/auth/personal-draft'
import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import type { CarEdit, CompatibilityDraft } from '@/data/merchant/listings/compatibility-draft'
import type { ListingUpdate, MadeProduct } from '@/data/merchant/listings/listing-bodies'
import type { MerchantListingsRepository } from '@/data/merchant/listings/merchant-listings-repository'
import { fromBase64 } from '@/platform/base64'
import { allOf, number, optional, required } from '@/ui/fields/checks'
import type { Check, Fields } from '@/ui/fields/use-fields'

/** A picked picture, as text, so that it is kept in the form's draft. */
export interface Picture {
  name: string
  base64: string
  /** On the server, once it is uploaded: a second try must send the same file. */
  fileId?: string
}

/** The fields of both forms, numbers as typed. */
export const emptyListing = {
  title: '',
  description: '',
  condition: 'NEW',
  branchId: '',
  /** The chosen branch's. */
  cityId: null as number | null,
  price: '',
  salePrice: '',
  quantity: '',
  minOrder: '1',
  warrantyDays: '',
  supportsPickup: true,
  supportsDelivery: false,
  picture: null as Picture | null,
  // Only an edit has these.
  /** The stock over which the quantity was typed; empty where it was not. */
  countedFrom: '',
  /** Its steps; the list itself is the server's. */
  carEdits: [] as CarEdit[],
  // Only a new listing has these.
  cars: [] as CompatibilityDraft[],
  existingProductId: '',
  /** The catalogue's product brought the cars, so they are not this store's to change here. */
  carsAreFixed: false,
  /** The fields that the last scanned or typed code filled in. */
  fromCode: [] as string[],
  categoryId: '',
  partBrandId: '',
  partNumber: '',
  productionDate: '',
  expiryDate: '',
  publishNow: true,
  /** The catalogue product that an earlier try has made for it. */
  madeProduct: null as MadeProduct | null,
}

export type ListingValues = typeof emptyListing
export type ListingForm = Fields<ListingValues>

const typed = (text: string) => parseTypedNumber(text.trim()) ?? 0

/** What customers pay in place of the price; empty without an offer. */
export const saleText = ({ salePrice }: Pick<ListingValues, 'salePrice'>) =>
  typed(salePrice) > 0 ? formatMoney(typed(salePrice), 'ريال', { decimals: 2, grouped: true }) : ''

/** The only choice there is needs no choosing. */
export const chosenAmong = <Item>(items: readonly Item[] | undefined, isChosen: (item: Item) => boolean) =>
  items?.find(isChosen) ?? (items?.length === 1 ? items[0] : undefined)

export const chosenBranch = (branches: readonly ListingBranch[] | undefined, id: string) =>
  chosenAmong(branches, branch => branch.ids.includes(id))

/** The branch that a form means, also while the branches are on their way. */
export const branchIn = (branches: readonly ListingBranch[] | undefined, { branchId, cityId }: ListingValues) =>
  branches ? chosenBranch(branches, branchId) : branchId ? { id: branchId, cityId } : undefined

/** The checks that both forms make, each in its own words. */
export function offerChecks(
  branches: readonly ListingBranch[] | undefined,
  texts: { price: string; salePrice: string; branch: string },
) {
  const whole = number({ min: 0, whole: true, message: 'أدخل رقماً صحيحاً' })
  const belowPrice: Check<string, ListingValues> = (sale, { price }) =>
    typed(sale) > 0 && typed(sale) >= typed(price) && texts.salePrice
  return {
    title: required(),
    branchId: (_id: string, all: ListingValues) => !branchIn(branches, all) && texts.branch,
    price: number({ above: 0, message: texts.price }),
    salePrice: allOf(optional(number({ min: 0, message: 'أدخل قيمة صحيحة' })), belowPrice),
    quantity: whole,
    minOrder: allOf(whole, number({ min: 1, message: 'أقل كمية طلب يجب أن تكون 1 أو أكثر' })),
  }
}

/** Sent apart from the offer, by the one form that has them or by both. */
type OtherFields =
  | 'title'
  | 'picture'
  | 'countedFrom'
  | 'carEdits'
  | 'cars'
  | 'existingProductId'
  | 'carsAreFixed'
  | 'fromCode'
  | 'categoryId'
  | 'partBrandId'
  | 'partNumber'
  | 'productionDate'
  | 'expiryDate'
  | 'publishNow'
  | 'madeProduct'

/** The checked fields as the server takes them. The branch is the one that `branchId` means. */
export function offerOf(
  values: Omit<ListingValues, OtherFields>,
  branch: Pick<ListingBranch, 'id' | 'cityId'>,
): Omit<ListingUpdate, 'title'> {
  const { price, salePrice, quantity, minOrder, warrantyDays, description, condition, ...others } = values
  const { supportsPickup, supportsDelivery, branchId, cityId, ...rest } = others
  return {
    ...nothingLeft(rest),
    description,
    condition,
    unitPrice: typed(price),
    // Customers pay the sale price whenever there is one, so 0 must mean none.
    salePrice: typed(salePrice) || null,
    availableQuantity: typed(quantity),
    minOrderQuantity: typed(minOrder),
    warrantyDays: toWhole(warrantyDays),
    supportsPickup,
    supportsDelivery,
    branchId: branch.id,
    cityId: branch.cityId,
  }
}

/** What was typed for a listing that is there, until it is saved. */
export const listingDraft = (id: string) => personalDraft<Partial<ListingValues>>(`brintova.listing.${id}`)

/** The picture's file on the server. `keep` notes it in the form. */
export async function uploadOnce(
  repository: MerchantListingsRepository,
  picture: Picture,
  keep: (changes: Partial<ListingValues>) => void,
) {
  if (picture.fileId) return picture.fileId
  const fileId = await repository.uploadMerchantProductImage(fromBase64(picture.base64), picture.name)
  keep({ picture: { ...picture, fileId } })
  return fileId
}

/**
 * Notes in the form what its saving has done so far. In the draft at once, since the page may be left or closed before
 * the answer; a draft that was dropped stays dropped.
 */
export function noteIn({ draft, set }: ListingForm) {
  return (changes: Partial<ListingValues>) => {
    set(changes)
    if (draft?.sent?.()) draft.keep({ ...draft.read(), ...changes })
  }
}

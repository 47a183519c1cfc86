import { type CarEdit, compatibilityBody, compatibilityTextOf } from '@/data/merchant/listings/compatibility-draft'
import type { NewListing } from '@/data/merchant/listings/listing-bodies'
import {
  type MerchantListingsRepository,
  MerchantProductPublishException,
} from '@/data/merchant/listings/merchant-listings-repository'
import { type ListingValues, offerOf, uploadOnce } from '../form/listing-values'

/** How a creation ended that left a listing on the server. */
export interface Created {
  message: string
  /** What is still to be done, and where. */
  lacks?: 'publication' | 'cars'
  id?: string
  /** The cars that its edit page still has to save. */
  carEdits?: CarEdit[]
}

const lacksCars =
  'تم حفظ المنتج كمسودة، لكن تعذر حفظ توافق السيارات. السيارات التي اخترتها باقية في صفحة تعديله: احفظها ثم انشر المنتج.'

/** Uploads the picture, then makes the listing. `keep` notes in the form what is done, for a second try. */
export async function saveNewListing(
  repository: MerchantListingsRepository,
  values: ListingValues,
  keep: (changes: Partial<ListingValues>) => void,
): Promise<Created> {
  const { existingProductId, categoryId, partBrandId, partNumber, productionDate, expiryDate, publishNow } = values
  const cars = values.carsAreFixed ? [] : values.cars
  const picture = existingProductId ? null : values.picture
  const listing: NewListing = {
    ...offerOf(values, { id: values.branchId, cityId: values.cityId }),
    existingProductId,
    categoryId,
    partBrandId,
    partNumber,
    productionDate,
    expiryDate,
    publishNow,
    name: values.title,
    compatibilities: cars.map(car => compatibilityBody(car, 'تعذر تحديد الشركة أو الموديل المختار')),
    compatibilityText: compatibilityTextOf(cars),
    imageFileIds: picture ? [await uploadOnce(repository, picture, keep)] : [],
  }
  try {
    const created = await repository.createMerchantProduct(listing, {
      made: values.madeProduct,
      onMake: madeProduct => keep({ madeProduct }),
    })
    if (created.lacksCars) {
      const carEdits = cars.map(to => ({ from: null, to }))
      return { message: lacksCars, lacks: 'cars', id: created.id, carEdits }
    }
    if (created.wasFound) return { message: 'تم حفظ المنتج بنجاح. تم تأكيد النتيجة من قائمة المنتجات.' }
    return { message: publishNow ? 'تم إرسال المنتج للنشر' : 'تم حفظ المنتج كمسودة' }
  } catch (error) {
    if (error instanceof MerchantProductPublishException) return { message: error.message, lacks: 'publication' }
    throw error
  }
}

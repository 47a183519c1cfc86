import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { writeOrConfirm } from '@/core/http/write-or-confirm'
import { firstText, type JsonMap } from '@/core/read/read'
import { toBase64 } from '@/platform/base64'
import { toPng } from '@/platform/image-scaling'
import {
  isCreatedListing,
  keyStamp,
  type ListingUpdate,
  listingBody,
  listingReflectsUpdate,
  type NewListing,
  productBody,
  type SentListing,
  updateBody,
  uploadedImageUrl,
} from './listing-bodies'
import { ListingReads, recordIn, requiredListingId } from './listing-reads'

/** The listing is saved, but it is still a draft. */
export class MerchantProductPublishException extends Error {
  constructor() {
    super('تم حفظ المنتج كمسودة، لكن تعذر نشره الآن. يمكنك نشره من صفحة المنتجات.')
  }
}

const patiently = (seconds: number, data: unknown, idempotencyKey?: string) => ({
  data,
  idempotencyKey,
  receiveTimeout: seconds * 1000,
  retryOnConnectFailure: true,
})

function idIn(reply: ApiResponse, failure: string) {
  const id = firstText(dataOf(reply), 'id')
  if (!id) throw new Error(failure)
  return id
}

const sleep = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

/** A write whose answer is lost is not sent again here: the server is asked whether it happened. */
export class MerchantListingsRepository extends ListingReads {
  constructor(
    api: ApiClient,
    private readonly wait = sleep,
  ) {
    super(api)
  }

  /**
   * Makes the catalogue product where there is none, then the listing, and publishes it if asked. Gives its id.
   * `madeProductId` is the product of an earlier try. `onSent` is told before the listing leaves, and again with its id.
   */
  async createMerchantProduct(
    listing: NewListing,
    { madeProductId, onSent }: { madeProductId?: string; onSent?: (sent: SentListing) => void } = {},
  ) {
    const organizationId = await this.requireMerchantOrganizationId()
    const existing = listing.existingProductId.trim()
    const twins = existing ? (await this.getMyListings()).filter(one => one.productId === existing) : []
    const productId = existing || madeProductId || (await this.createCatalogProduct(listing))
    const { name, partNumber, branchId } = listing
    const sent = { name, partNumber, branchId, productId, twinIds: twins.map(one => one.id), since: Date.now() }
    onSent?.(sent)

    const request = patiently(90, listingBody(listing, productId, organizationId), `${listing.creationKey}-listing`)
    const id = await writeOrConfirm(
      async () => idIn(await this.api.post(ApiEndpoints.merchantListings, request), 'تم حفظ المنتج دون إرجاع معرفه'),
      () => this.lookAgain([0, 800, 1150, 1500, 1850], async () => (await this.findCreatedListing(sent))?.id),
    )
    onSent?.({ ...sent, id })
    await this.completeListing(id, listing)
    return id
  }

  async findCreatedListing(sent: SentListing) {
    return (await this.getMyListings({ forceRefresh: true })).find(one => isCreatedListing(one, sent))
  }

  /** The steps of a creation that follow once the listing is saved. */
  async completeListing(id: string, { existingProductId, compatibilities, publishNow }: NewListing) {
    if (existingProductId.trim() && compatibilities.length)
      await this.replaceMerchantListingCompatibilities(compatibilities, id)
    if (!publishNow) return
    await this.updateListingStatus(id, 'ACTIVE').catch(() => {
      throw new MerchantProductPublishException()
    })
  }

  private createCatalogProduct(listing: NewListing) {
    const request = patiently(90, productBody(listing), `${listing.creationKey}-catalog`)
    return writeOrConfirm(
      async () =>
        idIn(await this.api.post(ApiEndpoints.catalogProducts, request), 'تم إنشاء المنتج في الكتالوج دون إرجاع معرّفه'),
      () =>
        this.lookAgain([700], async () => {
          const found = await this.lookupProductByCode(listing.partNumber)
          return found?.nameAr === listing.name.trim() && found.categoryId === listing.categoryId && found.id
        }),
    )
  }

  /** ACTIVE, PAUSED, OUT_OF_STOCK, DRAFT or ARCHIVED. */
  async updateListingStatus(id: string, status: string) {
    const key = `listing-status-${id}-${status.toLowerCase()}-${keyStamp()}`
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantListingStatus(id), patiently(60, { status }, key)),
      async () => (await this.getMerchantListingDetails(id)).normalizedStatus === status.toUpperCase(),
    )
  }

  /** Four at a time; one that fails does not stop the others. Gives the ids of those that are archived now. */
  async archiveListings(ids: readonly string[]) {
    const archived: string[] = []
    for (let from = 0; from < ids.length; from += 4) {
      const batch = ids.slice(from, from + 4)
      await Promise.allSettled(batch.map(id => this.updateListingStatus(id, 'ARCHIVED').then(() => archived.push(id))))
    }
    return archived
  }

  /**
   * A new picture takes the place of the product's others only where no other store offers the product. Tells whether it
   * was added to them instead.
   */
  async updateListing(update: ListingUpdate) {
    const { listingId: id, uploadedFileId } = update
    const request = patiently(90, updateBody(update), `edit-listing-${id}-${keyStamp()}`)
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantListingDetail(id), request),
      () =>
        this.lookAgain([0, 850, 1200, 1550, 1900], async () =>
          listingReflectsUpdate(await this.getMerchantListingDetails(id), update),
        ),
    )
    if (!uploadedFileId) return { addsPicture: false }

    const addsPicture = !(await this.isOnlySeller(id))
    const attach = () => this.addMediaToListingProduct(update, uploadedFileId, addsPicture)
    const isAttached = async () =>
      (await this.getMerchantListingDetails(id)).imageUrls.some(url => url.includes(uploadedFileId))
    await writeOrConfirm(attach, () => this.lookAgain([450, 750, 1050, 1350], isAttached))
      .catch(attach)
      .catch(() => {
        throw new Error('تم حفظ بيانات المنتج، لكن الصورة الجديدة لم تكتمل بعد. أعد فتح المنتج ثم حاول رفع الصورة فقط.')
      })
    return { addsPicture }
  }

  private async addMediaToListingProduct(update: ListingUpdate, fileId: string, addsPicture: boolean) {
    const { title, listingId, productId } = update
    const stored = productId?.trim() && !addsPicture ? null : await this.getMerchantListingDetails(listingId)
    const product = productId?.trim() || stored?.productId
    if (!product) throw new Error('تعذر تحديد المنتج المرتبط بالعرض')
    await this.addCatalogProductMedia(title, product, fileId, addsPicture ? stored?.imageUrls.length : undefined)
  }

  /** Whether no other store has the listing's product on sale. False as well when that cannot be found out. */
  private async isOnlySeller(listingId: string) {
    try {
      const own = await this.requireMerchantOrganizationId()
      const reply = await this.api.get(ApiEndpoints.listingCompare(listingId), {
        queryParameters: { limit: 100 },
        forceRefresh: true,
      })
      const sellers = rowsOf(reply).map(offer => firstText(offer, 'organizationId', 'organization.id'))
      return sellers.length > 0 && sellers.every(seller => seller === own)
    } catch {
      return false
    }
  }

  /** Makes an uploaded file the product's only picture; with `after`, one more behind so many others. */
  async addCatalogProductMedia(altText: string, productId: string, fileId: string, after?: number) {
    if (!productId.trim() || !fileId.trim()) throw new Error('معرّف المنتج ومصدر الصورة مطلوبان')
    const media = {
      uploadedFileId: fileId,
      mediaUrl: uploadedImageUrl(fileId),
      mediaType: 'image',
      replaceExisting: after === undefined,
      altText: altText.trim() || undefined,
      sortOrder: after ?? 0,
    }
    await this.api.post(ApiEndpoints.catalogProductMedia(productId), patiently(75, media))
  }

  /** Gives the stored file's id. */
  async uploadMerchantProductImage(picked: Uint8Array<ArrayBuffer>, fileName: string) {
    const bytes = await toPng(picked, { longerSide: 900, heavyFrom: 358_400 })
    const file = {
      fileName: fileName.trim() || 'product-image.png',
      mimeType: 'image/png',
      fileSizeBytes: bytes.length,
      fileContentBase64: toBase64(bytes),
      purpose: 'PRODUCT_MEDIA',
    }
    const reply = await this.api.post(ApiEndpoints.files, patiently(90, file))
    const id = firstText(recordIn(reply, 'تعذر رفع صورة المنتج إلى قاعدة البيانات'), 'fileId', 'publicId', 'id')
    if (!id) throw new Error('تم رفع الصورة لكن الخادم لم يرجع رابط العرض')
    return id
  }

  async replaceMerchantListingCompatibilities(items: readonly JsonMap[], listingId: string) {
    const id = requiredListingId(listingId)
    const key = `edit-listing-${id}-compatibilities-${keyStamp()}`
    await this.api.post(ApiEndpoints.merchantListingCompatibilitiesReplace(id), patiently(60, { items }, key))
  }

  /** Looks after each of the waits until something is found: a slow server may store a write seconds later. */
  private async lookAgain<Found>(waits: number[], look: () => Promise<Found>) {
    for (const milliseconds of waits) {
      if (milliseconds) await this.wait(milliseconds)
      const found = await look().catch(() => null)
      if (found) return found
    }
    return null
  }
}

export const merchantListingsRepository = new MerchantListingsRepository(apiClient)

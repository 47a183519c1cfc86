import type { ApiResponse } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstText, firstTruth, isMap, type JsonMap, toMap } from '@/core/read/read'
import { normalizeBranchId } from '@/data/auth/rights/user-rights'
import { CatalogCategory } from '@/data/marketplace/catalog-category'
import { listingImages } from '@/data/marketplace/listing-images'
import { MerchantBranchModel } from '@/data/organizations/models/branch'
import { choiceOfBranch } from '../branches/branch-rules'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'
import { type ListingBranch, MerchantLookupItem, MerchantProductLookupResult } from './catalog-models'
import { CompatibilityDraft } from './compatibility-draft'
import { MerchantListingModel } from './merchant-listing'

export function requiredListingId(id: string) {
  if (!id.trim()) throw new Error('معرّف المنتج مطلوب')
  return id.trim()
}

/** The record under "data", or the bare one; a reply with anything else there fails with `failure`. */
export function recordIn({ data: body }: ApiResponse, failure: string) {
  const record = toMap(body).data ?? body
  if (!isMap(record)) throw new Error(failure)
  return record
}

/** A store's listings, and the lists that their forms offer. */
export class ListingReads extends MerchantMarketRepository {
  async getMyListings({ forceRefresh = false } = {}) {
    return listOf(await this.api.get(ApiEndpoints.merchantListings, { forceRefresh })).map(MerchantListingModel.fromMap)
  }

  /** Always as the server holds it now: forms are filled from it, and writes are confirmed by it. */
  async getMerchantListingDetails(id: string) {
    const reply = await this.api.get(ApiEndpoints.merchantListingDetail(requiredListingId(id)), { forceRefresh: true })
    const failure = 'تعذر تحميل بيانات المنتج'
    const listing = MerchantListingModel.fromMap(recordIn(reply, failure))
    if (!listing.id) throw new Error(failure)
    if (listing.imageUrl || !listing.productId) return listing
    const product = await this.api.get(ApiEndpoints.catalogProduct(listing.productId)).then(dataOf, () => ({}))
    const imageUrls = listingImages({ product })
    return { ...listing, imageUrls, imageUrl: imageUrls.at(0) ?? null }
  }

  /** The catalogue's product with this code, or null. A search that fails is an error, not "there is none". */
  async lookupProductByCode(typed: string) {
    const code = typed.trim()
    if (!code) return null
    const hasCode = (product: JsonMap) =>
      ['sku', 'oemNumber', 'aftermarketCode'].some(key => firstText(product, key).toLowerCase() === code.toLowerCase())

    const byNumber = await this.productRows({ partNumber: code })
    // The server may know a part by a number that it does not send. A lone hit of the free search proves nothing.
    const product =
      byNumber.length === 1
        ? byNumber[0]
        : (byNumber.find(hasCode) ?? (await this.productRows({ q: code, limit: 10 })).find(hasCode))
    return product ? MerchantProductLookupResult.fromMap(product) : null
  }

  async catalogProducts(query: JsonMap) {
    return (await this.productRows(query)).map(MerchantProductLookupResult.fromMap)
  }

  private async productRows(queryParameters: JsonMap) {
    return rowsOf(await this.api.get(ApiEndpoints.catalogProducts, { queryParameters }))
  }

  async getMerchantProductBranches(allowedIds: Iterable<string>, { includeAllBranches = false } = {}) {
    const allowed = new Set(Array.from(allowedIds, normalizeBranchId))
    const reply = await this.api.get(ApiEndpoints.organizationBranches(await this.requireMerchantOrganizationId()))
    return rowsOf(reply)
      .map((row): ListingBranch => {
        const ids = [firstText(row, 'publicId'), firstText(row, 'id')].filter(Boolean)
        const { name: branchName, cityId } = MerchantLookupItem.fromMap(row)
        const name = branchName && choiceOfBranch({ ...MerchantBranchModel.fromMap(row), branchName })
        const lacksDelivery = firstTruth(row, 'supportsDelivery') === false
        return { id: ids[0] ?? '', ids, name, cityId, lacksDelivery }
      })
      .filter(
        ({ id, name, ids }) =>
          id && name && (includeAllBranches || ids.some(one => allowed.has(normalizeBranchId(one)))),
      )
  }

  async getCategories() {
    return rowsOf(await this.api.get(ApiEndpoints.catalogCategories)).map(CatalogCategory.fromMap)
  }

  async getPartBrands() {
    const brands = rowsOf(await this.api.get(ApiEndpoints.catalogPartBrands)).map(MerchantLookupItem.fromMap)
    return brands.filter(({ id, name }) => id && name)
  }

  async getMerchantListingCompatibilities(id: string) {
    const path = ApiEndpoints.merchantListingCompatibilities(requiredListingId(id))
    return listOf(await this.api.get(path, { forceRefresh: true, retryReceiveTimeout: true })).map(
      CompatibilityDraft.fromMap,
    )
  }
}

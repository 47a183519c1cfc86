import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { firstText, isMap, type JsonMap, toMap } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changesAlone, hasAllSent, isUnchanged } from '@/data/edits'
import { toBase64 } from '@/platform/base64'
import { readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminProduct, AdminProductsSummary, productsLimit } from './admin-product'
import { providerChoiceFromProduct } from './provider-choices'

export class AdminProductsRepository {
  constructor(private readonly api: ApiClient) {}

  async adminProducts() {
    const reply = await readWithin(this.api, ApiEndpoints.adminProducts, {
      patience: 6,
      query: { take: productsLimit },
    })
    return rowsAnywhere(reply, 'products', 'listings').map(AdminProduct.fromMap)
  }

  async adminProductsSummary() {
    const reply = await readWithin(this.api, ApiEndpoints.adminProductsSummary, { patience: 5 })
    return AdminProductsSummary.fromMap({ ...toMap(reply.data), ...dataOf(reply) })
  }

  createAdminProduct(data: JsonMap) {
    // A server may fill in what was sent blank.
    const sent = filled(data)
    return createNew(
      async () =>
        AdminProduct.fromMap(
          dataOf(await this.api.post(ApiEndpoints.adminProducts, { data, receiveTimeout: seconds(12) })),
        ),
      () => this.adminProducts(),
      product => {
        const { organizationId, branchId } = providerChoiceFromProduct(product.raw) ?? {}
        return hasAllSent({ ...comparable(product), organizationId, branchId }, sent)
      },
      ({ title, sku }) => [title, sku].filter(Boolean).join(' '),
    )
  }

  /**
   * A lost answer is mostly found out by sending the changes again. Not where they count the stock anew, since pieces may
   * have been sold after the first time: then a product whose stock is nearer to the new count has it. `before` is the product that the person saw.
   */
  updateAdminProduct(id: string, changes: JsonMap, before?: AdminProduct) {
    if (before && isUnchanged(changes)) return Promise.resolve(before)
    const path = ApiEndpoints.adminProduct(id)
    const count = changes.availableQuantity
    const holds = holdsOf(changes, 'title', 'sku', 'unitPrice', 'status')
    const isCounted = ({ availableQuantity: now }: AdminProduct, wanted: number) =>
      now === wanted || (before && Math.abs(now - wanted) < Math.abs(now - before.availableQuantity))
    const newest = async () => (await this.adminProducts()).find(one => one.id === id)
    const data = changesAlone(changes, before && comparable(before), async () => {
      const held = await newest()
      return held && comparable(held)
    })
    return writeOrConfirm(
      async () => AdminProduct.fromMap(dataOf(await this.api.patch(path, { data, receiveTimeout: seconds(12) }))),
      async () => {
        const held = typeof count === 'number' && (await newest())
        return held && isCounted(held, count) && holds(held) && held
      },
    )
  }

  async deleteAdminProduct(productId: string) {
    if (!productId) throw new Error('تعذر حذف المنتج')
    await this.api.delete(ApiEndpoints.adminProduct(productId), { receiveTimeout: seconds(10) }).catch(passWhenGone)
  }

  /** Four at a time, and on past those that fail. Answers with the identifiers of those that are gone. */
  async deleteAdminProducts(productIds: readonly string[]) {
    const deleted: string[] = []
    const deleteOne = async (id: string) => {
      await this.deleteAdminProduct(id)
      deleted.push(id)
    }
    for (let from = 0; from < productIds.length; from += 4)
      await Promise.allSettled(productIds.slice(from, from + 4).map(deleteOne))
    return deleted
  }

  /** Answers with the picture's address. */
  async uploadAdminProductImage({ bytes, ...file }: { bytes: Uint8Array; fileName: string; mimeType: string }) {
    if (!bytes.length) throw new Error('الصورة المختارة فارغة')
    const data = {
      fileName: file.fileName.trim() || 'admin-product-image.jpg',
      mimeType: file.mimeType.trim() || 'image/jpeg',
      fileSizeBytes: bytes.length,
      fileContentBase64: toBase64(bytes),
      purpose: 'product_image',
      publicRead: true,
    }
    const { data: body } = await this.api.post(ApiEndpoints.files, { data, receiveTimeout: seconds(15) })
    const record = isMap(body) ? (body.data ?? body) : null
    const stored = isMap(record) ? record : {}
    const address = firstText(stored, 'fileUrl', 'viewUrl', 'url', 'publicUrl')
    const id = firstText(stored, 'id', 'publicId')
    if (!address && !id) throw new Error('لم يكتمل رفع صورة المنتج. ارفعها مرة أخرى.')
    return address || `/api/v1/files/uploaded-files/${encodeURIComponent(id)}/secure-view`
  }
}

const comparable = (product: AdminProduct) => {
  const { title, sku, unitPrice, status, condition, availableQuantity, lowStockThreshold, description } = product
  return { title, sku, unitPrice, status, condition, availableQuantity, lowStockThreshold, description }
}

/** A server may fill in what was sent blank. */
const holdsOf =
  (data: JsonMap, ...names: (keyof AdminProduct)[]) =>
  (product: AdminProduct) =>
    names.every(name => !data[name] || data[name] === product[name])

export const adminProductsRepository = new AdminProductsRepository(apiClient)

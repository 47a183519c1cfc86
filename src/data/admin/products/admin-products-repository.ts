import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { firstText, isMap, type JsonMap, toMap } from '@/core/read/read'
import { toBase64 } from '@/platform/base64'
import { readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminProduct, AdminProductsSummary, productsLimit } from './admin-product'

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

  async createAdminProduct(data: JsonMap, idempotencyKey?: string) {
    const reply = await this.api.post(ApiEndpoints.adminProducts, { data, idempotencyKey, receiveTimeout: seconds(12) })
    return AdminProduct.fromMap(dataOf(reply))
  }

  async updateAdminProduct(productId: string, data: JsonMap) {
    const reply = await this.api.patch(ApiEndpoints.adminProduct(productId), { data, receiveTimeout: seconds(12) })
    return AdminProduct.fromMap(dataOf(reply))
  }

  async deleteAdminProduct(productId: string) {
    if (!productId) throw new Error('تعذر حذف المنتج')
    await this.api.delete(ApiEndpoints.adminProduct(productId), { receiveTimeout: seconds(10) })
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
    if (!isMap(record)) throw new Error('تعذر قراءة نتيجة رفع صورة المنتج')
    const address = firstText(record, 'fileUrl', 'viewUrl', 'url', 'publicUrl')
    const id = firstText(record, 'id', 'publicId')
    if (!address && !id) throw new Error('تم رفع الصورة لكن الخادم لم يرجع رابط العرض')
    return address || `/api/v1/files/uploaded-files/${encodeURIComponent(id)}/secure-view`
  }
}

export const adminProductsRepository = new AdminProductsRepository(apiClient)

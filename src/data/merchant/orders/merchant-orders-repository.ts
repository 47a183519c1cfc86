import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { isMap, toMap } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { MerchantMarketRepository, recordOf } from '../merchant-market-repository'
import { MerchantOrderModel } from './merchant-order'
import { normalizedOrderStatus } from './order-status'

export class MerchantOrdersRepository extends MerchantMarketRepository {
  /** All of them, of every branch. A reply that cannot be read fails: it must not pass for a store without orders. */
  async getMerchantOrders() {
    const orders = orderListIn((await this.api.get(ApiEndpoints.merchantOrders)).data)
    if (!orders) throw new Error('استجابة الطلبات غير متوقعة')
    if (!orders.every(isMap)) throw new Error('بيانات أحد الطلبات غير صالحة')
    return orders.map(MerchantOrderModel.fromMap)
  }

  async getMerchantOrderDetail(orderId: string) {
    const reply = await this.api.get(ApiEndpoints.merchantOrderDetail(orderId))
    return MerchantOrderModel.fromMap(recordOf(reply, 'تعذر تحميل تفاصيل الطلب'))
  }

  /** After a lost reply the order is read back, in its history: a colleague may have taken it further meanwhile. */
  async updateOrderStatus(orderId: string, status: string, note = '') {
    const data = { status, ...(note.trim() && { note: note.trim() }) }
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantOrderStatus(orderId), { data }),
      async () => {
        const order = await this.getMerchantOrderDetail(orderId)
        const reached = [order.status, ...order.statusHistory.map(one => normalizedOrderStatus(one.status))]
        return reached.includes(normalizedOrderStatus(status))
      },
    )
  }
}

export const merchantOrdersRepository = new MerchantOrdersRepository(apiClient)

function orderListIn(body: unknown): unknown[] | undefined {
  const outer = toMap(body)
  const inner = toMap(outer.data)
  return [
    body,
    ...['data', 'orders', 'items', 'results', 'records'].map(key => outer[key]),
    ...['items', 'orders', 'results', 'rows', 'records', 'data'].map(key => inner[key]),
  ].find(Array.isArray)
}

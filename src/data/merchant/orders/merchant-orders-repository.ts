import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { isMap, toMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { MerchantMarketRepository, recordOf } from '../merchant-market-repository'
import { MerchantOrderModel } from './merchant-order'
import { normalizedOrderStatus, orderStatusLabel } from './order-status'

const unreadableOrder = 'تعذر تحميل تفاصيل الطلب'

interface OrderStep {
  note?: string
  before?: string
}

export class MerchantOrdersRepository extends MerchantMarketRepository {
  /** All of them, of every branch. A reply that cannot be read fails: it must not pass for a store without orders. */
  async getMerchantOrders() {
    const orders = orderListIn((await this.api.get(ApiEndpoints.merchantOrders)).data)
    if (!orders?.every(isMap)) throw new Error('تعذرت قراءة الطلبات. حاول مرة أخرى.')
    return orders.map(MerchantOrderModel.fromMap)
  }

  async getMerchantOrderDetail(orderId: string) {
    const reply = await this.api.get(ApiEndpoints.merchantOrderDetail(orderId))
    const order = MerchantOrderModel.fromMap(recordOf(reply, unreadableOrder))
    if (!order.id) throw new Error(unreadableOrder)
    return order
  }

  /**
   * `before` is the status that the person saw. After a lost reply the step is looked for in the order's history, since a
   * colleague may have taken it further; where a colleague took another one, it is not sent again.
   */
  async updateOrderStatus(orderId: string, status: string, { note = '', before }: OrderStep = {}) {
    const data = { status, ...filled({ note }) }
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantOrderStatus(orderId), { data }),
      async () => {
        const { status: now, statusHistory } = await this.getMerchantOrderDetail(orderId)
        const wanted = normalizedOrderStatus(status)
        const steps = statusHistory.filter(one => normalizedOrderStatus(one.status) === wanted)
        if (steps.length ? steps.some(one => !note.trim() || one.note === note.trim()) : now === wanted) return true
        if (before && now !== before) throw new MovedOn(`غيّر شخص آخر حالة الطلب إلى «${orderStatusLabel(now)}».`)
        return false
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

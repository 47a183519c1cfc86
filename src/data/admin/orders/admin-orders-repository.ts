import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { mapIn, readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminOrder, digitsOnly } from './admin-order'
import { orderStatusLabel } from './order-status'

/** An order may be named by its number in the database or by its public code. */
export class AdminOrdersRepository {
  constructor(private readonly api: ApiClient) {}

  async orders() {
    const reply = await readWithin(this.api, ApiEndpoints.adminOrders, { patience: 6 })
    return rowsAnywhere(reply, 'orders').map(AdminOrder.fromMap)
  }

  async orderDetail(idOrCode: string) {
    const path = ApiEndpoints.adminOrderDetail(await this.resolveNumericOrderId(idOrCode))
    return AdminOrder.fromMap(mapIn(await readWithin(this.api, path)))
  }

  /** `from` is the status that the person saw. */
  async updateOrderStatus(idOrCode: string, status: string, note = '', from?: string) {
    const path = ApiEndpoints.adminOrderStatus(await this.resolveNumericOrderId(idOrCode))
    await writeOrConfirm(
      () => this.api.patch(path, { data: { status, ...(note && { note }) }, receiveTimeout: seconds(8) }),
      async () => {
        const { status: now } = await this.orderDetail(idOrCode)
        if (!now) throw unreadable()
        if (from && now !== status && now !== from)
          throw new MovedOn(`تغيّرت حالة الطلب أثناء ذلك، وهي الآن «${orderStatusLabel(now)}».`)
        return now === status
      },
    )
  }

  private async resolveNumericOrderId(idOrCode: string) {
    const wanted = idOrCode.trim()
    if (digitsOnly(wanted)) return wanted
    const known = (await this.orders()).find(order => order.numericId && order.codes.includes(wanted))
    return known?.numericId ?? wanted
  }
}

export const adminOrdersRepository = new AdminOrdersRepository(apiClient)

import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstText, toMap } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { mapIn, readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminOrder, digitsOnly } from './admin-order'
import { orderStatusLabel } from './order-status'

type Seen = Pick<AdminOrder, 'status' | 'refunded'>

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

  /**
   * `from` is the order as the person saw it. Gives the one that the order has now, which may be another than was asked
   * for: a refund to a bank waits for finance, and after that of a part the order goes on. `message` says so.
   */
  async updateOrderStatus(idOrCode: string, status: string, note = '', from?: Seen) {
    const path = ApiEndpoints.adminOrderStatus(await this.resolveNumericOrderId(idOrCode))
    return writeOrConfirm(
      async () => {
        const options = { data: { status, ...(note && { note }) }, receiveTimeout: seconds(8) }
        // Many servers answer such a step with nothing but their envelope.
        const answer = toMap(toMap((await this.api.patch(path, options)).data).data)
        return { status: firstCode(answer, 'status') || status, message: firstText(answer, 'message') }
      },
      async () => {
        const { status: now, refunded } = await this.orderDetail(idOrCode)
        if (!now) throw unreadable()
        const isPaidBack = status === 'REFUNDED' && from?.status !== now && refunded > (from?.refunded ?? 0)
        if (from && now !== status && now !== from.status && !isPaidBack)
          throw new MovedOn(`تغيّرت حالة الطلب أثناء ذلك، وهي الآن «${orderStatusLabel(now)}».`)
        return (now === status || isPaidBack) && { status: now, message: '' }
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

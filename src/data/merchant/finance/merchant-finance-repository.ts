import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { isMap } from '@/core/read/read'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { MerchantOrdersRepository } from '../orders/merchant-orders-repository'
import { reportRange } from '../reports/report-range'
import { serverReport } from '../reports/server-report'
import { buildFinanceSummaryFromOrders, invoicesFromOrders, paymentsFromOrders } from './finance-from-orders'
import { MerchantFinanceSummary } from './finance-models'
import { financeStatement } from './finance-statement'

/** A store's money is worked out from its orders. */
export class MerchantFinanceRepository extends MerchantMarketRepository {
  private readonly orders = new MerchantOrdersRepository(this.api)

  /** The server's own summary stands in when the orders cannot be read. Without either it fails: zeros would be a lie. */
  async getMerchantFinanceSummary() {
    try {
      // Everything, also where the phone's clock is behind.
      const dateTo = new Date(new Date().getFullYear() + 2, 0)
      const range = reportRange({ period: 'custom', dateFrom: new Date(2000, 0), dateTo })
      const [orders, report] = await Promise.all([
        this.orders.getMerchantOrders(),
        serverReport(this.api, { period: 'custom', type: 'overview', range }).catch(() => null),
      ])
      return buildFinanceSummaryFromOrders(orders, report?.summary)
    } catch (ordersFailure) {
      const reply = await this.api.get(ApiEndpoints.merchantFinanceSummary).catch(() => null)
      if (!isMap(reply?.data)) throw ordersFailure
      return MerchantFinanceSummary.fromMap(reply.data)
    }
  }

  async getMerchantPayments() {
    return paymentsFromOrders(await this.orders.getMerchantOrders())
  }

  async getMerchantInvoices() {
    return invoicesFromOrders(await this.orders.getMerchantOrders())
  }

  async getMerchantFinanceStatement(storeName?: string) {
    return financeStatement(await this.getMerchantFinanceSummary(), storeName)
  }
}

export const merchantFinanceRepository = new MerchantFinanceRepository(apiClient)

import { apiClient } from '@/core/http/api-client'
import { serverNow } from '@/core/time/server-now'
import { MerchantDashboardRepository } from '../dashboard/merchant-dashboard-repository'
import { MerchantInventoryRepository } from '../inventory/inventory-repository'
import { ListingReads } from '../listings/listing-reads'
import type { MerchantListingModel } from '../listings/merchant-listing'
import { MerchantMarketRepository } from '../merchant-market-repository'
import { MerchantOrdersRepository } from '../orders/merchant-orders-repository'
import { hasInventoryTotals, type MerchantReportModel } from './merchant-report'
import { buildMerchantReportFromOperationalData } from './report-from-orders'
import { type PeriodChoice, reportRange } from './report-range'
import { serverReport } from './server-report'

export type ReportType = 'overview' | 'sales' | 'products' | 'customers' | 'inventory' | 'profit'

export interface ReportRequest extends PeriodChoice {
  type?: ReportType
  /** None, or "all", for the whole store. */
  branchId?: string | null
}

type PricedListing = Pick<MerchantListingModel, 'id' | 'unitPrice'>

export class MerchantReportsRepository extends MerchantMarketRepository {
  /**
   * The figures come from the store's orders; the server's own report adds what orders do not tell, and stands in when
   * they cannot be read. Without either it fails, so that a lost line never looks like a month without sales.
   */
  async getMerchantReport(
    request: ReportRequest,
    now = serverNow(),
    listings: Promise<readonly PricedListing[]> = new ListingReads(this.api).getMyListings(),
  ): Promise<MerchantReportModel> {
    const { period, type = 'overview' } = request
    const branchId = request.branchId && request.branchId !== 'all' ? request.branchId : undefined
    const range = reportRange(request, now)
    const [server, dashboard, stock, prices, [orders]] = await Promise.all([
      serverReport(this.api, { period, type, branchId, range }).catch(() => null),
      new MerchantDashboardRepository(this.api)
        .getDashboardSummary(period === 'custom' ? 'month' : period)
        .catch(() => null),
      new MerchantInventoryRepository(this.api).getMerchantInventory({ branchId }).catch(() => null),
      listings.then(
        all => new Map(all.map(one => [one.id, one.unitPrice])),
        () => null,
      ),
      Promise.allSettled([new MerchantOrdersRepository(this.api).getMerchantOrders()]),
    ])
    const basis = { stock, prices, server, range, type, branchId, currency: dashboard?.summary.currency }
    const device = buildMerchantReportFromOperationalData({ ...basis, orders: 'value' in orders ? orders.value : [] })
    if ('value' in orders) return server ? mergeMerchantReports(server, device) : device
    if (!server) throw orders.reason
    return {
      ...server,
      filters: device.filters,
      failedSources: hasInventoryTotals(server) ? ['orders'] : ['orders', 'inventory'],
    }
  }
}

export const merchantReportsRepository = new MerchantReportsRepository(apiClient)

function mergeMerchantReports(server: MerchantReportModel, device: MerchantReportModel): MerchantReportModel {
  const [sent, own] = [server.summary, device.summary]
  return {
    ...device,
    summary: {
      ...own,
      currency: sent.currency === 'YER' ? own.currency : sent.currency,
      cancelledOrdersCount: sent.cancelledOrdersCount || own.cancelledOrdersCount,
      returnedOrdersCount: sent.returnedOrdersCount || own.returnedOrdersCount,
      cancellationRate: sent.cancellationRate || own.cancellationRate,
    },
    ...(hasInventoryTotals(server) && {
      inventory: {
        ...server.inventory,
        inventoryValue: server.inventory.inventoryValue ?? device.inventory.inventoryValue,
      },
    }),
    insights: device.insights.length ? device.insights : server.insights,
  }
}

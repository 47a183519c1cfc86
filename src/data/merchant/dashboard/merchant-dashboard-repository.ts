import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { MerchantMarketRepository, recordOf } from '../merchant-market-repository'
import { MerchantDashboardModel } from './merchant-dashboard'

export class MerchantDashboardRepository extends MerchantMarketRepository {
  async getDashboardSummary(period: string) {
    const reply = await this.api.get(ApiEndpoints.merchantDashboardSummary, { queryParameters: { period } })
    return MerchantDashboardModel.fromMap(recordOf(reply, 'تعذر تحميل ملخص لوحة التاجر'))
  }
}

export const merchantDashboardRepository = new MerchantDashboardRepository(apiClient)

export const merchantDashboardQuery = (period: string) =>
  queryOptions({
    queryKey: ['merchant', 'dashboard', period],
    queryFn: () => merchantDashboardRepository.getDashboardSummary(period),
  })

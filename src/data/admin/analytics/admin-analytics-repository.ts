import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstDate, firstNumber, firstText, type JsonMap } from '@/core/read/read'
import { mapIn, mapsIn, readWithin } from '../admin-requests'

export type Snapshot = ReturnType<typeof readSnapshot>

const readSnapshot = (raw: JsonMap) => ({
  key: firstText(raw, 'metricKey'),
  label: firstText(raw, 'metricLabelAr', 'metricLabelEn', 'metricKey') || 'Metric',
  group: firstText(raw, 'metricGroup', 'group'),
  sourceModule: firstText(raw, 'sourceModule', 'module'),
  value: firstText(raw, 'numericValue', 'value') || '0',
  raw,
})

const readRevenueDay = (raw: JsonMap) => ({
  date: firstDate(raw, 'date'),
  revenue: firstNumber(raw, 'revenue'),
  raw,
})

export class AdminAnalyticsRepository {
  constructor(private readonly api: ApiClient) {}

  async analyticsSnapshots() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminAnalyticsSnapshots)).map(readSnapshot)
  }

  /** The server's own counts. The support desk's pages count the lists that they show. */
  async supportMetrics() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminAnalyticsSupport))
  }

  async revenueDaily() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminAnalyticsRevenue)).map(readRevenueDay)
  }

  async enterpriseAnalytics() {
    return mapIn(await readWithin(this.api, ApiEndpoints.adminAnalyticsEnterprise))
  }

  async refreshAnalyticsSnapshots() {
    await this.api.post(ApiEndpoints.adminAnalyticsSnapshotsRefresh)
  }
}

export const adminAnalyticsRepository = new AdminAnalyticsRepository(apiClient)

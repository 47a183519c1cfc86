import type { ApiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { hasMeaningfulData, MerchantReportModel } from './merchant-report'
import { type ReportRange, rangeParameters } from './report-range'

interface ServerReportRequest {
  period: string
  type: string
  branchId?: string
  range: ReportRange
}

/** The server's own report; null when it says nothing. */
export async function serverReport(api: ApiClient, { range, ...request }: ServerReportRequest) {
  const queryParameters = { ...request, ...rangeParameters(range) }
  const report = MerchantReportModel.fromMap(dataOf(await api.get(ApiEndpoints.merchantReports, { queryParameters })))
  return hasMeaningfulData(report) ? report : null
}

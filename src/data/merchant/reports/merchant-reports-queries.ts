import { queryOptions } from '@tanstack/react-query'
import { merchantReportsRepository, type ReportRequest } from './merchant-reports-repository'

export const merchantReportQuery = (request: ReportRequest) =>
  queryOptions({
    queryKey: ['merchant', 'report', request],
    queryFn: () => merchantReportsRepository.getMerchantReport(request),
  })

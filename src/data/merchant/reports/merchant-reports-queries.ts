import { queryOptions } from '@tanstack/react-query'
import { serverNow } from '@/core/time/server-now'
import { queryClient } from '@/data/query/query-client'
import { merchantListingsQuery } from '../listings/listings-queries'
import { merchantReportsRepository, type ReportRequest } from './merchant-reports-repository'

export const merchantReportQuery = (request: ReportRequest) =>
  queryOptions({
    queryKey: ['merchant', 'report', request],
    // The report is read every minute. The listings are only asked for their prices, and are a long list.
    queryFn: () =>
      merchantReportsRepository.getMerchantReport(
        request,
        serverNow(),
        queryClient.fetchQuery({ ...merchantListingsQuery(), staleTime: 600_000 }),
      ),
  })

import { queryOptions } from '@tanstack/react-query'
import { serverNow } from '@/core/time/server-now'
import { isSameLocalDay } from '@/core/time/time'
import { queryClient } from '@/data/query/query-client'
import { merchantListingsQuery } from '../listings/listings-queries'
import { merchantReportsRepository, type ReportRequest } from './merchant-reports-repository'

/** The report is read every minute. The listings are only asked for their prices, and are a long list. */
const reportAt = (request: ReportRequest, now: Date) =>
  merchantReportsRepository.getMerchantReport(
    request,
    now,
    queryClient.fetchQuery({ ...merchantListingsQuery(), staleTime: 600_000 }),
  )

export const merchantReportQuery = (request: ReportRequest) =>
  queryOptions({
    queryKey: ['merchant', 'report', request],
    async queryFn() {
      const now = serverNow()
      const report = await reportAt(request, now)
      // The app's first reply corrects a phone's wrong clock, and with it the days that the report is about.
      return isSameLocalDay(now, serverNow()) ? report : reportAt(request, serverNow())
    },
  })

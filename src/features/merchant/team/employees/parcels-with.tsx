import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppNotice } from '@/ui/feedback/app-notice'

/** Before a driver leaves the team: what he still has to deliver, which nobody else in the store can record. */
export function ParcelsWith({ driverName }: { driverName: string }) {
  const mayRead = useOpens()('/merchant/shipments')
  const { data } = usePageData({ ...merchantShipmentsQuery(), enabled: mayRead })
  const carried = data?.shipments.filter(one => one.driverName === driverName && !one.isFinal) ?? []
  return (
    carried.length > 0 && (
      <AppNotice live tone="warning">
        {`طلبات لم يسلّمها بعد: ${carried.map(one => one.orderNumber).join('، ')}. أسندها إلى غيره أو انتظر تسليمها أولًا، فهو من يسجّله.`}
      </AppNotice>
    )
  )
}

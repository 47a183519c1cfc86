import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'

/** Before somebody stops driving for the store: what they still have to deliver, which nobody else there can record. */
export function ParcelsWith({ driverName }: { driverName: string }) {
  const mayRead = useOpens()('/merchant/shipments')
  const shipments = usePageData({ ...merchantShipmentsQuery(), enabled: mayRead })
  return (
    <DependentsNotice of={shipments} what="الطلبات التي معه">
      {({ shipments }) => {
        const carried = shipments.filter(one => one.driverName === driverName && !one.isFinal)
        const isOut = carried.some(one => !one.isInStore)
        return (
          carried.length > 0 &&
          `طلبات لم يسلّمها بعد: ${carried.map(one => one.orderNumber).join('، ')}. أسندها إلى غيره أو انتظر تسليمها أولًا.${isOut ? ' ما خرج به يُسند بعد تسجيل «فشل».' : ''}`
        )
      }}
    </DependentsNotice>
  )
}

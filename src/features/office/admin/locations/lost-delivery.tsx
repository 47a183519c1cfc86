import { deliveryLoss, storesIn } from '@/data/admin/locations/delivery-loss'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import { someOf } from '../some-of'

type PlaceChange = Parameters<typeof deliveryLoss>

/** Before a place is changed: where nothing will be delivered any more, and which stores have customers there. */
export function LostDelivery({ of: change }: { of: PlaceChange }) {
  const { cities, fee } = deliveryLoss(...change)
  const stores = usePageData({ ...adminStoresQuery(), enabled: cities.length > 0 })
  if (fee)
    return (
      <AppNotice live tone="warning">
        {`يبقى التوصيل إلى العناوين هناك، وتصير أقل رسومه ${fee.now} ر.ي بدل ${fee.before} ر.ي.`}
      </AppNotice>
    )
  if (!cities.length) return null
  return (
    <>
      <AppNotice live tone="warning">
        {`يتوقف التوصيل إلى ${someOf(cities.map(city => city.name))}. يبقى الاستلام من المتجر، ويُوصَّل ما طُلب من قبل.`}
      </AppNotice>
      <DependentsNotice of={stores} what="المتاجر التي لها فروع هناك">
        {all => {
          const hit = storesIn(all, cities).map(store => store.name)
          return hit.length > 0 && `متاجر لها فروع هناك (${hit.length}): ${someOf(hit)}. أخبرها أولًا.`
        }}
      </DependentsNotice>
    </>
  )
}

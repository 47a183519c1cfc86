import { campaignsQuery } from '@/data/rewards/rewards-queries'
import { DependentsNotice } from '@/shell/page/dependents-notice'
import { usePageData } from '@/shell/page/use-page-data'
import { someOf } from '../some-of'

/** Before a coupon stops: whom a campaign has promised it to. */
export function PromisedCoupon({ code }: { code: string }) {
  const campaigns = usePageData(campaignsQuery())
  return (
    <DependentsNotice of={campaigns} what="الحملات التي تعد بالكوبون">
      {all => {
        const promises = all.filter(one => one.couponCode === code && one.status !== 'CANCELLED')
        const texts = promises.map(({ title, status, recipients }) =>
          status === 'SENT' ? `«${title}»، ووصلت ${recipients} من العملاء` : `«${title}»، ولم تُرسل بعد`,
        )
        return texts.length > 0 && `تعد به حملات: ${someOf(texts)}.`
      }}
    </DependentsNotice>
  )
}

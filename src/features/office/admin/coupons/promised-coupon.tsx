import { labelIn } from '@/core/texts/labels'
import { couponStatuses } from '@/data/admin/coupons/admin-coupon'
import { adminCouponsQuery } from '@/data/admin/coupons/admin-coupons-queries'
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

/** Before a campaign is sent: whether its coupon has been stopped since it was written. */
export function StoppedCoupon({ code }: { code: string }) {
  const coupons = usePageData(adminCouponsQuery())
  return (
    <DependentsNotice of={coupons} what="كوبون الحملة">
      {all => {
        const status = all.find(one => one.code === code)?.status ?? 'ACTIVE'
        return status !== 'ACTIVE' && `الكوبون ${code} ${labelIn(couponStatuses, status)}، فلن يستطيع العملاء استخدامه.`
      }}
    </DependentsNotice>
  )
}

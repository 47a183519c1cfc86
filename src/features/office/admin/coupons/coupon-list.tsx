import { labelIn } from '@/core/texts/labels'
import {
  type AdminCoupon,
  type CouponStatus,
  couponScopes,
  couponStatuses,
  couponTypes,
  discountText,
  moneyText,
  usageText,
} from '@/data/admin/coupons/admin-coupon'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useAction } from '@/shell/saving/use-action'
import { cx } from '@/ui/cx'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { DetailsSheet, dateText, StatusPill } from './offer-details'
import { PromisedCoupon } from './promised-coupon'

const columns: Columns<AdminCoupon> = [
  {
    title: 'الكوبون',
    cell: coupon => coupon.code || 'بدون كود',
    note: coupon => coupon.titleAr || 'كوبون خصم',
    sortBy: coupon => coupon.code,
  },
  { title: 'الحالة', cell: ({ status }) => <StatusPill status={status} labels={couponStatuses} />, onCard: 'corner' },
  { title: 'قيمة الخصم', cell: discountText },
  { title: 'النطاق', cell: coupon => labelIn(couponScopes, coupon.scope) },
  { title: 'لكل مستخدم', cell: coupon => coupon.perUserLimit },
  { title: 'الاستخدام', cell: coupon => <Usage coupon={coupon} />, sortBy: coupon => coupon.usedCount },
]

function Usage({ coupon }: { coupon: AdminCoupon }) {
  if (coupon.usageLimit <= 0) return <span>{usageText(coupon)}</span>
  const used = Math.min(100, (100 * coupon.usedCount) / coupon.usageLimit)
  return (
    <div className="min-w-20">
      {usageText(coupon)}
      <AppProgressBar
        label={`استخدم ${coupon.usedCount}`}
        value={used}
        className={cx('h-1.5', used >= 90 ? 'text-danger' : 'text-primary')}
      />
    </div>
  )
}

const showDetails = (coupon: AdminCoupon) =>
  ask(DetailsSheet, {
    title: coupon.code || 'كوبون',
    subtitle: coupon.titleAr,
    facts: [
      ['الحالة', labelIn(couponStatuses, coupon.status)],
      ['نوع الخصم', labelIn(couponTypes, coupon.discountType)],
      ['قيمة الخصم', discountText(coupon)],
      ['النطاق', labelIn(couponScopes, coupon.scope)],
      ['الحد الأدنى للطلب', moneyText(coupon.minOrderAmount)],
      ['أقصى خصم', moneyText(coupon.maxDiscountAmount)],
      ['الاستخدام', usageText(coupon)],
      ['لكل مستخدم', coupon.perUserLimit],
      ['يبدأ', dateText(coupon.startsAt)],
      ['ينتهي', dateText(coupon.endsAt)],
    ],
  })

export function CouponList({ coupons }: { coupons: readonly AdminCoupon[] }) {
  const update = useAction(
    (id: number, to: CouponStatus, from: string) => walletLoyaltyRepository.updateCouponStatus(id, to, from),
    {
      done: (_, _id, status) => `تم تحديث حالة الكوبون إلى ${couponStatuses[status]}`,
      failed: 'تعذر تحديث حالة الكوبون: ',
      lookIn: 'قائمة الكوبونات',
    },
  )

  function actions(coupon: AdminCoupon) {
    const { id, status } = coupon
    const step = (label: string, to: CouponStatus) =>
      id !== null && { label, busy: update.busyWith(id), onPress: () => update.run(id, to, status) }
    const stop = (label: string, to: CouponStatus, message: string) =>
      id !== null && {
        label,
        danger: true,
        busy: update.busyWith(id),
        onPress: async () =>
          (await confirm({
            title: `${label} ${coupon.code}`,
            message: `${message} ومن أدخله ولم يؤكد طلبه بعد يدفع السعر كاملًا.`,
            dependents: <PromisedCoupon code={coupon.code} />,
            confirmLabel: label,
            danger: true,
          })) && update.run(id, to, status),
      }
    const details = { label: 'تفاصيل', onPress: () => showDetails(coupon) }
    const end = stop('إنهاء', 'EXPIRED', 'لن يستطيع أي عميل استخدام الكوبون بعد الآن.')
    if (status === 'ACTIVE')
      return [details, stop('إيقاف', 'PAUSED', 'لن يستطيع العملاء استخدام الكوبون حتى تفعّله من جديد.'), end]
    return [step('تفعيل', 'ACTIVE'), details, status === 'PAUSED' ? step('إرجاع كمسودة', 'DRAFT') : end]
  }

  return (
    <AppList
      label="الكوبونات"
      rows={coupons}
      keyOf={coupon => coupon.id ?? coupon.code}
      columns={columns}
      onOpen={showDetails}
      actions={actions}
      empty={<NothingFound title="لا توجد كوبونات مطابقة" message="غيّر الفلاتر أو أضف كوبون جديد." />}
    />
  )
}

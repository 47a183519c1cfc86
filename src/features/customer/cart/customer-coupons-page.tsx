import { useState } from 'react'
import { formatNumber } from '@/core/format/number'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { couponsQuery } from '@/data/cart/cart-queries'
import type { CouponValidationResult, CustomerCouponResponse } from '@/data/cart/coupon-models'
import { couponsRepository } from '@/data/cart/coupons-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { SectionTitle } from '@/ui/layout/section-title'
import CouponIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import GiftIcon from '~icons/material-symbols/redeem-rounded'
import TagIcon from '~icons/material-symbols/sell-outline'
import { CouponCard } from './coupon-card'
import { offerCoupon } from './coupon-result-sheet'

export function CustomerCouponsPage() {
  const coupons = usePageData(couponsQuery())
  return (
    <AppScaffold title="كوبوناتي والخصومات" onRefresh={coupons.reload}>
      <PageState of={coupons} errorTitle="تعذر تحميل الكوبونات" loading={<AppCardSkeletonList count={5} />}>
        {response => <Coupons response={response} />}
      </PageState>
    </AppScaffold>
  )
}

const checkOutWith = (code: string) => go(addressOf('/marketplace/checkout-preview', { coupon: code }))

async function offer(result: CouponValidationResult) {
  if (await offerCoupon(result)) checkOutWith(result.code)
}

function Coupons({ response: { coupons, stats, currency } }: { response: CustomerCouponResponse }) {
  const use = useAction((code: string) => couponsRepository.validateCoupon(code), {
    stale: [['cart']],
    onDone(result, code) {
      if (result.valid) checkOutWith(result.code || code)
      else void offer(result)
    },
  })
  return (
    <div className="grid grid-cols-1 gap-4">
      <Header stats={stats} currency={currency} />
      <ManualCouponCard />
      {coupons.length > 0 && <SectionTitle title="الكوبونات المتاحة" />}
      <div className="grid grid-cols-1 gap-4 empty:hidden lg:grid-cols-2">
        {coupons.map(coupon => (
          <CouponCard
            key={coupon.id}
            coupon={coupon}
            currency={currency}
            busy={use.busyWith(coupon.code.trim())}
            onUse={() => void (use.busy || use.run(coupon.code.trim()))}
          />
        ))}
      </div>
      {!coupons.length && (
        <AppEmptyState
          icon={TagIcon}
          title="لا توجد كوبونات متاحة الآن"
          message="عند توفر كوبونات عامة أو عروض للمتاجر ستظهر هنا تلقائيًا."
          actionLabel="تصفح العروض"
          actionHref="/marketplace/search"
        />
      )}
    </div>
  )
}

function Header({ stats, currency }: Pick<CustomerCouponResponse, 'stats' | 'currency'>) {
  const figures: [string | number, string][] = [
    [stats.available, 'المتاحة'],
    [stats.expiringSoon, 'تنتهي قريبًا'],
    [`${formatNumber(stats.bestSavings)} ${currency}`, 'أفضل توفير'],
  ]
  return (
    <AppCommerceHero
      icon={GiftIcon}
      title="خصوماتك في برنتوفا"
      subtitle="اختر كوبونًا مناسبًا للسلة، أو أدخل كود الخصم يدويًا قبل إتمام الطلب."
    >
      <AppHeroFigures figures={figures} />
    </AppCommerceHero>
  )
}

function ManualCouponCard() {
  const [typed, setTyped] = useState('')
  const [tried, setTried] = useState(false)
  const code = typed.trim()
  const check = useAction(() => couponsRepository.validateCoupon(code), {
    stale: [['cart']],
    onDone(result) {
      void offer({ ...result, code: result.code || code })
    },
  })
  return (
    <AppCard tone="elevated" label="التحقق من كوبون خصم">
      <form
        noValidate
        autoCapitalize="characters"
        className="flex flex-col gap-3"
        onSubmit={event => {
          event.preventDefault()
          setTried(!code)
          if (code) void check.run()
        }}
      >
        <h2 className="font-bold">تحقق من كوبون</h2>
        <div className="flex flex-col gap-3 sm:flex-row sm:items-end">
          <AppTextField
            label="اكتب كود الخصم"
            keyboard="reference"
            icon={CouponIcon}
            value={typed}
            onChange={setTyped}
            error={tried && !code ? 'أدخل كود الخصم أولًا' : undefined}
            className="sm:flex-1"
          />
          <AppButton type="submit" outlined label="تحقق من الكوبون" busy={check.busy} />
        </div>
      </form>
    </AppCard>
  )
}

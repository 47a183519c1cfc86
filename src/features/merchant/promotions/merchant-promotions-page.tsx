import { parseTypedNumber } from '@/core/format/number'
import { UserFacingError } from '@/core/http/api-exception'
import { personalDraft } from '@/data/auth/personal-draft'
import { type MerchantCoupon, merchantCouponsRepository } from '@/data/merchant/finance/merchant-coupons-repository'
import { merchantCouponsQuery } from '@/data/merchant/finance/merchant-finance-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState, AppErrorState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import OfferIcon from '~icons/material-symbols/sell-outline'
import { sayOnlySupport } from '../late-dialogs'

const discountTypes = [
  { value: 'PERCENT', label: 'نسبة' },
  { value: 'FIXED', label: 'مبلغ ثابت' },
]

const columns: Columns<MerchantCoupon> = [
  { title: 'الكوبون', cell: coupon => coupon.code, note: coupon => coupon.description },
  { title: 'الخصم', cell: coupon => `${coupon.discountValue}${coupon.isPercent ? '%' : ''}` },
  { title: 'الاستخدام', cell: coupon => coupon.usedCount },
  {
    title: 'الحالة',
    cell: coupon => (coupon.isActive ? <AppCardStatus label="نشط" tone="success" /> : <AppCardStatus label="متوقف" />),
    onCard: 'corner',
  },
]

export function MerchantPromotionsPage() {
  const page = usePageData(merchantCouponsQuery())
  return (
    <DashboardShell sections title="العروض والتسعير" subtitle="كوبونات الخصم في متجرك" onRefresh={page.reload}>
      <CouponForm />
      {page.error && !page.data ? (
        <AppErrorState
          title="تعذر تحميل العروض"
          message={UserFacingError.message(page.error)}
          onRetry={page.reload}
          retrying={page.reloading}
        />
      ) : (
        <PageState of={page}>
          {coupons => (
            <AppList
              label="العروض"
              rows={coupons}
              keyOf={coupon => coupon.code}
              columns={columns}
              actions={coupon => [
                coupon.isActive && {
                  label: 'إيقاف العرض؟',
                  onPress: () =>
                    sayOnlySupport(
                      'إيقاف العرض',
                      `لا يوقف العرض بعد حفظه إلا الدعم. راسله بكود الخصم ${coupon.code}. يبقى الخصم ساريًا حتى يوقفه.`,
                    ),
                },
              ]}
              empty={<AppEmptyState icon={OfferIcon} title="لا توجد عروض" message="أضف أول عرض، وسيظهر هنا." />}
            />
          )}
        </PageState>
      )}
    </DashboardShell>
  )
}

const blankCoupon = { code: '', description: '', value: '' }

function CouponForm() {
  const form = useFields(
    { discountType: 'PERCENT', ...blankCoupon },
    {
      code: required(),
      value: (typed, all) => (all.discountType === 'PERCENT' ? number({ max: 100 }) : number())(typed, all),
    },
    { draft: personalDraft('brintova.new-coupon') },
  )
  const save = useSave(
    form,
    ({ value, ...coupon }) =>
      merchantCouponsRepository.createCoupon({ ...coupon, discountValue: parseTypedNumber(value) ?? 0 }),
    { done: 'تم حفظ العرض', lookIn: 'قائمة العروض', onDone: () => form.refill(blankCoupon) },
  )
  return (
    <AppCard label="عرض جديد">
      <form
        noValidate
        onSubmit={event => {
          event.preventDefault()
          save.submit()
        }}
      >
        <div className="grid min-w-0 grid-cols-2 items-start gap-3 lg:grid-cols-4">
          <SaveForm of={save}>
            <AppTextField label="كود الخصم" keyboard="reference" {...form.field('code')} />
            <AppTextField label="الوصف" {...form.field('description')} />
            <AppDropdown label="نوع الخصم" choices={discountTypes} {...form.choice('discountType')} />
            <AppTextField label="قيمة الخصم" keyboard="decimal" {...form.field('value')} />
          </SaveForm>
        </div>
        <div className="mt-3 flex items-center gap-3">
          <AppButton type="submit" icon={OfferIcon} label="حفظ العرض" busy={save.busy} />
          <p className="text-sm text-muted">لا يُعدّل بعد حفظه.</p>
        </div>
      </form>
    </AppCard>
  )
}

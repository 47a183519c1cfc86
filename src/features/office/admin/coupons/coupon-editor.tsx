import { choicesOf } from '@/core/texts/labels'
import { couponScopes, couponStatuses, couponTypes } from '@/data/admin/coupons/admin-coupon'
import { personalDraft } from '@/data/auth/personal-draft'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { blankCoupon, couponChecks, couponOf } from './coupon-form'
import { MomentField } from './moment-field'

export function CouponEditor({ answer }: Asked<true>) {
  const form = useFields(blankCoupon, couponChecks, { draft: personalDraft('brintova.new-coupon') })
  const { discountType } = form.values
  return (
    <FormDialog
      wide
      title="إضافة كوبون"
      message="حدد نوع الخصم، النطاق، الحدود، وفترة صلاحية الكوبون."
      form={form}
      send={values => walletLoyaltyRepository.createCoupon(couponOf(values))}
      submitLabel="حفظ الكوبون"
      done="تم إنشاء الكوبون بنجاح"
      failed="تعذر إنشاء الكوبون: "
      lookIn="قائمة الكوبونات"
      answer={answer}
    >
      <AppTextField
        label="كود الكوبون"
        keyboard="reference"
        hint="مثال: SAVE10"
        {...form.field('code')}
        onChange={typed => form.set({ code: typed.toUpperCase().replace(/\s/g, '') })}
      />
      <AppTextField label="عنوان الكوبون" {...form.field('titleAr')} />
      <AppTextField label="وصف مختصر" lines={2} className="col-span-full" {...form.field('description')} />
      <AppDropdown label="نوع الخصم" choices={choicesOf(couponTypes)} {...form.choice('discountType')} />
      <AppDropdown label="النطاق" choices={choicesOf(couponScopes)} {...form.choice('scope')} />
      <AppDropdown label="الحالة" choices={choicesOf(couponStatuses)} {...form.choice('status')} />
      <div className="self-end">
        <AppSwitchRow label="قابل للتجميع" {...form.toggle('stackable')} />
      </div>
      {discountType !== 'FREE_DELIVERY' && (
        <AppTextField
          label={discountType === 'PERCENTAGE' ? 'نسبة الخصم' : 'مبلغ الخصم'}
          keyboard="decimal"
          className="col-span-full"
          {...form.field('discountValue')}
        />
      )}
      <AppTextField label="حد أدنى للطلب" keyboard="decimal" {...form.field('minOrderAmount')} />
      <AppTextField label="أقصى خصم" keyboard="decimal" {...form.field('maxDiscountAmount')} />
      <AppTextField label="عدد الاستخدامات" hint="غير محدود" keyboard="number" {...form.field('usageLimit')} />
      <AppTextField label="لكل مستخدم" hint="1" keyboard="number" {...form.field('perUserLimit')} />
      <MomentField label="يبدأ في" usualTime="00:00" {...form.field('startsAt')} />
      <MomentField label="ينتهي في" usualTime="23:59" {...form.field('endsAt')} />
    </FormDialog>
  )
}

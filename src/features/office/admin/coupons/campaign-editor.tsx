import { choicesOf } from '@/core/texts/labels'
import { adminCouponsQuery } from '@/data/admin/coupons/admin-coupons-queries'
import { personalDraft } from '@/data/auth/personal-draft'
import { campaignAudiences, campaignChannels } from '@/data/rewards/campaign'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { MomentField } from './moment-field'

const blank = {
  title: '',
  audienceType: 'ALL_CUSTOMERS',
  channel: 'IN_APP',
  couponId: 'NONE',
  messageTitle: '',
  messageBody: '',
  startsAt: '',
  endsAt: '',
}
const filled = required('اكتب اسم الحملة وعنوان الرسالة ونصها')

const create = ({ couponId, ...campaign }: typeof blank) =>
  walletLoyaltyRepository.createCampaign({ ...campaign, couponId: couponId === 'NONE' ? null : Number(couponId) })

export function CampaignEditor({ answer }: Asked<true>) {
  const form = useFields(
    blank,
    { title: filled, messageTitle: filled, messageBody: filled },
    { draft: personalDraft('brintova.new-office-campaign') },
  )
  const coupons = usePageData(adminCouponsQuery())
  const couponChoices = (coupons.data ?? [])
    .filter(({ id }) => id !== null)
    .map(({ id, code, titleAr }) => ({ value: String(id), label: `${code} — ${titleAr}` }))
  return (
    <FormDialog
      wide
      title="إضافة حملة"
      message="أنشئ حملة للعملاء واربطها بكوبون عند الحاجة."
      form={form}
      send={create}
      submitLabel="حفظ الحملة"
      done="تم إنشاء الحملة بنجاح"
      failed="تعذر إنشاء الحملة: "
      lookIn="قائمة الحملات"
      answer={answer}
    >
      <AppTextField label="اسم الحملة" className="col-span-full" {...form.field('title')} />
      <AppDropdown label="الجمهور المستهدف" choices={choicesOf(campaignAudiences)} {...form.choice('audienceType')} />
      <AppDropdown label="قناة الإرسال" choices={choicesOf(campaignChannels)} {...form.choice('channel')} />
      <AppDropdown
        label="كوبون مرتبط اختياري"
        choices={[{ value: 'NONE', label: 'بدون كوبون' }, ...couponChoices]}
        help={!coupons.data && coupons.error ? 'تعذر تحميل الكوبونات' : undefined}
        {...form.choice('couponId')}
      />
      <AppTextField label="عنوان الرسالة" {...form.field('messageTitle')} />
      <AppTextField label="نص الرسالة" lines={4} className="col-span-full" {...form.field('messageBody')} />
      <MomentField label="تبدأ في" usualTime="00:00" {...form.field('startsAt')} />
      <MomentField label="تنتهي في" usualTime="23:59" {...form.field('endsAt')} />
    </FormDialog>
  )
}

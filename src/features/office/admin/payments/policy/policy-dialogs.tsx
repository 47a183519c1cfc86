import { create } from 'zustand'
import { parseTypedNumber } from '@/core/format/number'
import type { JsonMap } from '@/core/read/read'
import type { AccountOwner } from '@/data/admin/payments/accounts/bank-account'
import { paymentPolicyQuery } from '@/data/admin/payments/admin-payments-queries'
import { type PolicySettings, withOrganizationRate, withSettings } from '@/data/admin/payments/policy/payment-policy'
import { paymentPolicyRepository } from '@/data/admin/payments/policy/payment-policy-repository'
import { queryClient } from '@/data/query/query-client'
import { askReason } from '@/shell/saving/ask-reason'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'

/** A save outlives its dialog, and a second one would read the policy without the first. */
export const useSavingPolicy = create(() => false)

async function savePolicy(edit: (stored: JsonMap) => JsonMap) {
  useSavingPolicy.setState(true)
  const saved = await paymentPolicyRepository.change(edit).finally(() => useSavingPolicy.setState(false))
  // At once: opened again on the old policy, the form would not send a value that is changed back.
  queryClient.setQueryData(paymentPolicyQuery().queryKey, saved)
}

const outcome = {
  done: 'تم حفظ سياسة العمولات وتحديث الحسابات.',
  failed: 'تعذر حفظ سياسة العمولات: ',
  lookIn: 'سياسة العمولات',
}

/** In a percentage a comma is the decimal sign; in an amount it groups thousands. */
const withPoint = (text: string) => text.replace(/[,،٬]/, '.')

const message = 'راجع البيانات المدخلة ثم حاول مرة أخرى.'
const checkAmount = number({ min: 0, message })
const checkPercent = (max: number) => (text: string) =>
  number({ min: 0, max: 999, message })(withPoint(text), null) || number({ max })(withPoint(text), null)
const readPercent = (text: string) => parseTypedNumber(withPoint(text)) ?? 0

const rate = { check: checkPercent(50), read: readPercent }
const share = { check: checkPercent(100), read: readPercent }
const amount = { check: (text: string) => checkAmount(text, null), read: parseTypedNumber }

const numberFields = [
  ['MERCHANT', 'عمولة المتاجر %', rate],
  ['WAREHOUSE', 'عمولة المستودعات %', rate],
  ['WORKSHOP', 'عمولة الورش %', rate],
  ['SERVICE_ORDER', 'عمولة خدمات الصيانة %', rate],
  ['deliveryPlatformSharePercent', 'حصة المنصة من التوصيل %', share],
  ['merchantHoldHours', 'ساعات تعليق مستحق التاجر', amount],
  ['minPayoutAmount', 'أقل مبلغ للتسوية', amount],
  ['maxPayoutAmount', 'أعلى مبلغ للتسوية الواحدة، 0 يعني بدون سقف', amount],
] as const
type NumberName = (typeof numberFields)[number][0]

const modes = [
  { value: 'MANUAL', label: 'يدوي من الإدارة' },
  { value: 'AUTO_RECOMMEND', label: 'اقتراح تلقائي فقط' },
  { value: 'AUTO_CREATE', label: 'إنشاء تسويات تلقائي' },
]
const fundings = [
  { value: 'MERCHANT', label: 'التاجر / الورشة' },
  { value: 'PLATFORM', label: 'المنصة' },
  { value: 'SHARED', label: 'مشترك' },
]

/** From none of a discount to all of it. */
const storesBear = ['PLATFORM', 'SHARED', 'MERCHANT']

export function PolicyEditor({ settings, answer }: { settings: PolicySettings } & Asked<true>) {
  const texts = Object.fromEntries(numberFields.map(([name]) => [name, String(settings[name])])) as Record<
    NumberName,
    string
  >
  const form = useFields<Omit<PolicySettings, NumberName> & typeof texts>(
    { ...settings, ...texts },
    Object.fromEntries(
      numberFields.map(([name, , kind]) => [name, (text: string) => text !== texts[name] && kind.check(text)]),
    ),
  )

  const dearer = numberFields
    .filter(([name, , { read }]) => read === readPercent && readPercent(form.values[name]) > settings[name])
    .map(([, label]) => label.replace(' %', ''))
  const borneBy = (who: string) => storesBear.indexOf(who.toUpperCase())
  if (borneBy(form.values.discountFunding) > borneBy(settings.discountFunding)) dearer.push('خصومات الكوبونات')

  function send(values: typeof form.values, changes: Partial<typeof values>) {
    const settings: Record<string, unknown> = { ...changes }
    for (const [name, , kind] of numberFields) if (name in changes) settings[name] = kind.read(values[name])
    return savePolicy(stored => withSettings(stored, settings))
  }

  return (
    <FormDialog
      wide
      title="تعديل سياسة العمولات والتسويات"
      form={form}
      send={send}
      dependents={
        dearer.length > 0 && (
          <AppNotice live tone="warning">
            {`تنقص مستحقات من يبيع أو يوصّل من أول طلب بعد الحفظ، فأخبرهم أولًا: ${dearer.join('، ')}.`}
          </AppNotice>
        )
      }
      answer={answer}
      {...outcome}
    >
      {numberFields.map(([name, label]) => (
        <AppTextField key={name} label={label} keyboard="decimal" {...form.field(name)} />
      ))}
      <AppDropdown
        label="نمط التسوية"
        choices={modes}
        heldLabel={settings.settlementMode}
        {...form.choice('settlementMode')}
      />
      <AppDropdown
        label="من يتحمل الخصومات والعروض؟"
        choices={fundings}
        heldLabel={settings.discountFunding}
        {...form.choice('discountFunding')}
      />
      <div className="col-span-full">
        <AppSwitchRow
          label="تحرير الرصيد المعلق تلقائياً بعد مدة التعليق"
          {...form.toggle('autoReleasePendingBalances')}
        />
        <AppSwitchRow label="إنشاء تسوية تلقائية عند تجاوز الحد" {...form.toggle('autoCreateSettlements')} />
        <AppSwitchRow
          label="اعتماد التسوية من الإدارة قبل تعليمها مدفوعة"
          {...form.toggle('settlementApprovalRequired')}
        />
      </div>
    </FormDialog>
  )
}

export const askOrganizationRate = (store: AccountOwner, current: number) =>
  askReason({
    title: `عمولة ${store.name}`,
    label: 'النسبة الخاصة %',
    keyboard: 'decimal',
    text: String(current),
    help: 'تسري على طلباته الجديدة فقط.',
    check: rate.check,
    submitLabel: 'حفظ',
    send: text => savePolicy(stored => withOrganizationRate(stored, store, rate.read(text))),
    ...outcome,
  })

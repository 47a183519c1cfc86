import { counted } from '@/core/format/counted'
import type { AccountOwner } from '@/data/admin/payments/accounts/bank-account'
import { figure, paymentMoney } from '@/data/admin/payments/payment-labels'
import {
  effectiveRate,
  exampleSplit,
  type FlowPreview,
  ownRate,
  type PaymentPolicy,
} from '@/data/admin/payments/policy/payment-policy'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { dotted, NotLoaded } from '@/features/office/finance/parts/figures'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { askOrganizationRate, PolicyEditor, useSavingPolicy } from './policy-dialogs'

interface PolicyProps {
  policy: PaymentPolicy
  preview: FlowPreview | undefined
}

const percent = (rate: number) => `${Number.isInteger(rate) ? rate.toFixed(1) : rate}%`
const hours = (count: number) => counted(Math.round(count), 'ساعة', 'ساعات')

const modeLabels: Record<string, string> = { AUTO_CREATE: 'إنشاء تلقائي', AUTO_RECOMMEND: 'اقتراح تلقائي' }
const fundingLabels: Record<string, string> = {
  PLATFORM: 'المنصة تتحمل الخصومات والعروض',
  SHARED: 'الخصم مشترك بين المنصة والتاجر',
}

export function CommissionPolicyCard({ policy: { settings, usesDefaults }, preview }: PolicyProps) {
  const mayEdit = useAuth(mayPayOut)
  const saving = useSavingPolicy()
  const terms = [
    `المتاجر ${percent(settings.MERCHANT)}`,
    `المستودعات ${percent(settings.WAREHOUSE)}`,
    `الورش ${percent(settings.WORKSHOP)}`,
    `الخدمات ${percent(settings.SERVICE_ORDER)}`,
    `حصة التوصيل ${percent(settings.deliveryPlatformSharePercent)}`,
    `تعليق ${hours(settings.merchantHoldHours)}`,
    `حد التسوية ${paymentMoney(settings.minPayoutAmount)}`,
    `النمط ${modeLabels[settings.settlementMode.toUpperCase()] ?? 'يدوي'}`,
    settings.autoReleasePendingBalances ? 'تحرير تلقائي' : 'تحرير يدوي',
    settings.autoCreateSettlements ? 'إنشاء تلقائي' : 'تسوية يدوية',
  ]
  return (
    <AppPanel
      stack
      title="سياسة عمولات المنصة"
      subtitle="تتحكم هذه النسب في ربح المنصة وصافي مستحقات التاجر والورشة داخل التقارير والتسويات."
      trailing={
        mayEdit && (
          <AppButton
            small
            tone="soft"
            label="تعديل النسب"
            busy={saving}
            onPress={() => ask(PolicyEditor, { settings })}
          />
        )
      }
    >
      <AppCardStatusList items={terms.map(label => ({ label }))} />
      {preview && preview.customerPays !== null && (
        <AppNotice>
          <b>مثال 1500:</b>{' '}
          {dotted(
            `يدفع العميل ${paymentMoney(preview.customerPays)}`,
            `للمنصة ${figure(preview.commission)}`,
            `للتاجر ${figure(preview.merchantNet)}`,
          )}
        </AppNotice>
      )}
      {usesDefaults && (
        <p className="text-sm text-muted">يتم استخدام القيم الافتراضية حتى يتم حفظ سياسة العمولات من هذه الصفحة.</p>
      )}
    </AppPanel>
  )
}

export function MoneyCycleCard({ policy, preview }: PolicyProps) {
  const { merchantHoldHours, minPayoutAmount, discountFunding } = policy.settings
  const split = exampleSplit(policy, preview)
  const funding = fundingLabels[discountFunding.toUpperCase()] ?? 'التاجر / الورشة يتحمل الخصومات والعروض'
  const steps = [
    ['العميل يدفع للمتجر', paymentMoney(split.customerPays)],
    ['الإدارة تراجع السند', 'قبل الاعتماد'],
    ['عمولة المنصة', paymentMoney(split.commission)],
    ['صافي التاجر', paymentMoney(split.merchantNet)],
    ['تعليق المستحق', hours(merchantHoldHours)],
    ['حد التسوية', paymentMoney(minPayoutAmount)],
  ]
  return (
    <AppPanel
      stack
      title="دورة المال بين العميل، المنصة، والتاجر"
      subtitle="كيف يُقسم ما يدفعه العميل بين المنصة والتاجر."
    >
      <ol className="grid grid-cols-[repeat(auto-fill,minmax(8.75rem,1fr))] gap-2">
        {steps.map(([title, value], index) => (
          <li key={title} className="flex items-center gap-2">
            <AppCardStatus tone="primary" label={index + 1} />
            <div className="text-sm">
              <div className="text-muted">{title}</div>
              <b>{value}</b>
            </div>
          </li>
        ))}
      </ol>
      <AppNotice>
        {`سياسة الخصومات الحالية: ${funding}. عند اعتماد الدفع تُسجل عمولة المنصة كمبلغ مستقل، ويظهر صافي التاجر في التسويات وليس إجمالي الطلب.`}
      </AppNotice>
    </AppPanel>
  )
}

export function StoreOverridesCard({ policy, stores }: { policy: PaymentPolicy; stores: AccountOwner[] | undefined }) {
  const mayEdit = useAuth(mayPayOut)
  const saving = useSavingPolicy()
  const sellers = stores?.filter(store => /MERCHANT|WAREHOUSE|^$/.test(store.providerType))
  const shown = sellers?.filter((store, place) => place < 8 || ownRate(policy, store) !== null)
  return (
    <AppPanel
      title="استثناءات عمولة المتاجر"
      subtitle="يمكن تحديد نسبة خاصة لمتجر محدد؛ وإذا لم توجد نسبة خاصة يطبق النظام النسبة العامة للمتاجر."
    >
      {!shown && <NotLoaded name="المتاجر والورش" />}
      {shown?.length === 0 && <AppEmptyState title="لا توجد متاجر لعرض استثناءات العمولة." />}
      <ul className="divide-y divide-line">
        {shown?.map(store => (
          <li key={store.organizationId || store.publicId} className="flex min-h-12 items-center gap-2 py-1">
            <span className="min-w-0 flex-1 text-sm font-bold">{store.name}</span>
            <AppCardStatus label={percent(effectiveRate(policy, store))} />
            {mayEdit && (
              <AppButton
                small
                outlined
                label="تعديل"
                aria-label={`تعديل عمولة ${store.name}`}
                disabled={saving}
                onPress={() => askOrganizationRate(store, effectiveRate(policy, store))}
              />
            )}
          </li>
        ))}
      </ul>
      {shown && shown.length < (sellers?.length ?? 0) && (
        <p className="text-sm text-muted">لغير هذه المتاجر اختر المتجر من الفلاتر.</p>
      )}
    </AppPanel>
  )
}

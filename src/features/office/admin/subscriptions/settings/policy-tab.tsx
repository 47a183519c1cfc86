import { plainText } from '@/core/format/plain-text'
import type { JsonMap } from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'
import { adminPolicyQuery } from '@/data/admin/subscriptions/admin-subscriptions-queries'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { confirm } from '@/ui/dialogs/confirm'
import { isolate } from '@/ui/text/isolate'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import PersonAddIcon from '~icons/material-symbols/person-add-outline-rounded'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import UploadIcon from '~icons/material-symbols/upload-file-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { Preparing } from './preparing'

const defaultPolicy = {
  revenueModel: 'SUBSCRIPTION_ONLY',
  orderCommissionPercent: 0,
  subscriptionReminderDays: 7,
  customerPaysMerchantDirectly: true,
  adminReviewsSubscriptionProofs: true,
}

const policyLabels: Record<keyof typeof defaultPolicy, string> = {
  revenueModel: 'مصدر ربح المنصة',
  orderCommissionPercent: 'عمولة الطلبات',
  subscriptionReminderDays: 'أيام التنبيه قبل انتهاء الاشتراك',
  customerPaysMerchantDirectly: 'دفع العميل للمتجر مباشرة',
  adminReviewsSubscriptionProofs: 'مراجعة سندات الاشتراك',
}

const words = new Map<unknown, string>([
  ['SUBSCRIPTION_ONLY', 'الاشتراكات فقط'],
  [true, 'نعم'],
  [false, 'لا'],
])

/** The server may hold more than the app knows: that shows its key as sent. */
const settingText = ([key, value]: [string, unknown]) =>
  `${lookUp<string>(policyLabels, key) ?? key}: ${words.get(value) ?? plainText(value)}`

export function PolicyTab() {
  const policy = usePageData(adminPolicyQuery())
  const mayEdit = useAuth(mayPayOut)
  const save = useAction(() => adminSubscriptionsRepository.saveAdminPolicy(defaultPolicy))

  async function restore(held: JsonMap) {
    const names = Object.keys(defaultPolicy) as (keyof typeof defaultPolicy)[]
    const others = names.filter(name => name in held && held[name] !== defaultPolicy[name])
    const message = `يتغير ما حفظته الإدارة، ولا يعود من نفسه: ${others.map(name => policyLabels[name]).join('، ')}.`
    const question = { title: 'حفظ السياسة الافتراضية', message, confirmLabel: 'حفظ', danger: true }
    if (!others.length || (await confirm(question))) await save.run()
  }

  return (
    <PageState of={policy} loading={<Preparing />}>
      {held => (
        <AppPanel stack title="سياسة الاشتراكات المعتمدة">
          <ul className="grid list-disc gap-1 ps-5">
            <li>ربح المنصة = مبالغ الاشتراكات المعتمدة، وليس عمولات الطلبات.</li>
            <li>عند اعتماد سند الاشتراك يتم ترحيل المبلغ إلى رصيد النظام وتقارير الإدارة مباشرة.</li>
            <li>تعتمد الإدارة سند الاشتراك بعد التأكد من وصول المبلغ فقط.</li>
            <li>مدفوعات العملاء بعد اعتماد الاشتراك تذهب إلى حسابات التاجر أو الورشة مباشرة.</li>
            <li>يظهر تنبيه قبل انتهاء الاشتراك حسب عدد الأيام المحدد.</li>
          </ul>
          <p className="rounded-field bg-sunken px-3 py-2 text-sm [overflow-wrap:anywhere]">
            إعدادات حالية:{' '}
            {Object.keys(held).length ? (
              <span className="block whitespace-pre-line">
                {isolate(Object.entries(held).map(settingText).join('\n'))}
              </span>
            ) : (
              'لم يتم حفظ سياسة مخصصة بعد'
            )}
          </p>
          {mayEdit && (
            <div>
              <AppButton
                outlined
                icon={SaveIcon}
                label="حفظ السياسة الافتراضية"
                busy={save.busy}
                onPress={() => restore(held)}
              />
            </div>
          )}
        </AppPanel>
      )}
    </PageState>
  )
}

const steps = [
  [PersonAddIcon, 'التاجر أو الورشة يسجل', 'يكمل بيانات الحساب والتوثيق ثم يختار باقة شهرية أو سنوية.'],
  [BankIcon, 'حسابات المنصة تظهر له', 'الحسابات التي تضيفها الإدارة فقط تظهر لتحويل قيمة الاشتراك.'],
  [UploadIcon, 'يرفع سند الاشتراك', 'السند يبقى قيد المراجعة مع وثائق التوثيق.'],
  [VerifiedIcon, 'الإدارة تعتمد', 'إذا وصل المبلغ وكان السند صحيحًا يصبح الاشتراك نشطًا ويتم اعتماد الحساب.'],
  [WalletIcon, 'إضافة الإيراد للنظام', 'عند الاعتماد يتم ترحيل مبلغ الاشتراك إلى رصيد المنصة وتقارير الأرباح تلقائيًا.'],
  [StoreIcon, 'مدفوعات العملاء تذهب للتاجر', 'بعد الاشتراك، التاجر يضيف حساباته التي تظهر للعملاء عند الدفع.'],
] as const

/** How a provider comes to a subscription, and the platform to its money. */
export function SubscriptionFlow() {
  return (
    <AppCard padding="px-4" className="divide-y divide-line">
      {steps.map(([icon, title, text]) => (
        <AppTile key={title} icon={icon} title={title} text={text} />
      ))}
    </AppCard>
  )
}

import { adminPaymentsRepository } from '@/data/admin/payments/admin-payments-repository'
import { hidesSomeOfRun, periodOf } from '@/data/admin/payments/payment-filters'
import { figure, paymentMoney, providerTypeLabel } from '@/data/admin/payments/payment-labels'
import type { PaymentRecord, PaymentRecords } from '@/data/admin/payments/payment-record'
import { dueSettlements, unclaimed } from '@/data/admin/payments/payment-stats'
import { defaultMinPayout } from '@/data/admin/payments/policy/payment-policy'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { dotted, MetricGrid, moneyColumns, NotLoaded } from '@/features/office/finance/parts/figures'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import BankIcon from '~icons/material-symbols/account-balance-rounded'
import HandshakeIcon from '~icons/material-symbols/handshake-rounded'
import PercentIcon from '~icons/material-symbols/percent-rounded'
import StoreIcon from '~icons/material-symbols/storefront-rounded'
import TrendIcon from '~icons/material-symbols/trending-up-rounded'
import { showDetails } from '../payments/operation-details-sheet'
import { CommissionPolicyCard, StoreOverridesCard } from '../policy/policy-cards'
import type { PaymentsView } from '../use-payments-page'
import { SettlementSheet } from './settlement-sheet'

const moneyColumn = moneyColumns<PaymentRecord>(paymentMoney)

const balanceColumns = (settlements?: PaymentRecords): Columns<PaymentRecord> => [
  {
    title: 'المتجر/الورشة',
    cell: one => one.providerName,
    note: one => dotted(providerTypeLabel(one.providerType), one.branch, one.city),
    sortBy: one => one.providerName,
  },
  {
    ...moneyColumn('متاح', one => one.available),
    note: balance => settlements && <Claimed record={unclaimed(balance, settlements)} />,
  },
  moneyColumn('معلق', one => one.held),
  moneyColumn('مسوى', one => one.settled),
]

/** What open settlements, or the most that is paid at once, leave of a balance. */
const Claimed = ({ record: { available, amountDue } }: { record: PaymentRecord }) =>
  amountDue < available && <b className="block">{isolate(`يمكن تسوية ${paymentMoney(amountDue)} الآن.`)}</b>

const leastPayout = ({ policy }: PaymentsView) => policy?.settings.minPayoutAmount ?? defaultMinPayout

const settle = (record: PaymentRecord, view: PaymentsView) =>
  ask(SettlementSheet, { record, period: periodOf(view.filters), least: leastPayout(view) })

export function ProfitsTab({ view }: { view: PaymentsView }) {
  const { stats, lists, policy, chosenStore, allSettlements } = view
  const maySettle = useAuth(mayPayOut)
  return (
    <>
      <SectionTitle
        title="إدارة أرباح المنصة"
        subtitle="تحليل العمولات والأرباح من المتاجر والورش والفروع حسب التاريخ."
      />
      <MetricGrid
        metrics={[
          ['إجمالي المدفوع', figure(stats.totalPaid), BankIcon],
          ['ربح المنصة', figure(stats.platformProfit), TrendIcon, 'success'],
          ['العمولات', figure(stats.commissions), PercentIcon, 'info'],
          ['إجمالي التسويات', figure(stats.settlements), HandshakeIcon],
          ['مستحقات التجار', figure(stats.availableBalances), StoreIcon, 'warning'],
        ]}
      />
      <p className="text-sm text-muted">
        العمولات والربح هنا عن كل المدفوعات المؤكدة، نقداً وتحويلاً، قبل طرح الاستردادات.
      </p>
      <SettlementSuggestions view={view} />
      {policy ? (
        <div className="grid grid-cols-1 items-start gap-3 xl:grid-cols-2">
          <CommissionPolicyCard policy={policy} preview={view.flowPreview} />
          <StoreOverridesCard policy={policy} stores={chosenStore ? [chosenStore] : view.stores} />
        </div>
      ) : (
        <NotLoaded name="سياسة العمولات" />
      )}
      {lists.balances ? (
        <AppList
          label="أرصدة التجار والورش"
          steady
          rows={lists.balances}
          keyOf={balance => balance.key}
          columns={balanceColumns(allSettlements)}
          actions={balance => [
            maySettle && {
              label: 'تسوية',
              onPress:
                balance.available > 0 && balance.organizationId && allSettlements
                  ? () => settle(unclaimed(balance, allSettlements), view)
                  : undefined,
            },
            { label: 'تفاصيل', onPress: () => showDetails('تفاصيل الرصيد', balance) },
          ]}
          empty={<AppEmptyState title="لا توجد أرصدة تجار أو ورش مطابقة للفلاتر." />}
        />
      ) : (
        <NotLoaded name="الأرصدة" />
      )}
    </>
  )
}

function SettlementSuggestions({ view }: { view: PaymentsView }) {
  const { filters, lists } = view
  const maySettle = useAuth(mayPayOut)
  const only = filters.organizationId === 'all' ? undefined : filters.organizationId
  const due = dueSettlements({ ...lists, settlements: view.allSettlements }, leastPayout(view))
  const autoRun = useAction(() => adminPaymentsRepository.runAutoSettlements(periodOf(filters), only, due), {
    done: made =>
      [
        'تم فحص المستحقات وإنشاء التسويات المستحقة.',
        ...made.map(one => `${one.providerName}: ${paymentMoney(one.amount)}`),
      ].join('\n'),
    lookIn: 'قائمة التسويات',
    failed: 'تعذر تشغيل التسويات التلقائية: ',
  })
  if (!due) return <NotLoaded name="اقتراحات الإيداع" />
  if (!due.length)
    return (
      <AppNotice>
        {'لا توجد مستحقات تجاوزت حد الإيداع حالياً. عند تجاوز أي متجر أو ورشة للحد ستظهر هنا كتوصية تسوية.'}
      </AppNotice>
    )

  /** No page takes a settlement back, and the list may be longer than what is shown of it. */
  async function runForAll() {
    if (hidesSomeOfRun(filters))
      return showSnack('الفحص التلقائي ينشئ تسوية لكل مستحق. امسح الفلاتر أولًا لتراهم جميعًا.')
    const lines = due?.map(one => `${one.providerName}: ${paymentMoney(one.amountDue)}`) ?? []
    const message = ['تُنشأ تسوية لكل مستحق، ولا يمكن إلغاؤها بعد ذلك:', ...lines].join('\n')
    if (await confirm({ title: 'إنشاء التسويات المستحقة', message, confirmLabel: 'إنشاء' })) await autoRun.run()
  }

  return (
    <AppPanel
      edge="warning"
      title="اقتراحات الإيداع للتجار والورش"
      trailing={maySettle && <AppButton small outlined label="فحص تلقائي" busy={autoRun.busy} onPress={runForAll} />}
    >
      <ul className="divide-y divide-line">
        {due.slice(0, 5).map(record => (
          <li key={record.key} className="flex items-center gap-3 py-2">
            <p className="min-w-0 flex-1 text-sm">
              <b>{record.providerName}</b>
              {` مستحق له ${paymentMoney(record.available)}، وربح المنصة منه تقريباً ${paymentMoney(record.platformProfit)}.`}
              <Claimed record={record} />
            </p>
            {maySettle && (
              <AppButton
                small
                tone="soft"
                label="إيداع"
                aria-label={`إيداع ${record.providerName}`}
                disabled={autoRun.busy}
                onPress={() => settle(record, view)}
              />
            )}
          </li>
        ))}
      </ul>
    </AppPanel>
  )
}

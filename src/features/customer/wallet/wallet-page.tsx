import { formatMoney, formatNumber, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { labelIn } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import type { WalletTransaction } from '@/data/rewards/customer-repository'
import { walletDirections, walletEntryTypes } from '@/data/rewards/reward-labels'
import { walletQuery, walletTransactionsQuery } from '@/data/rewards/rewards-queries'
import { walletLoyaltyRepository } from '@/data/rewards/wallet-loyalty-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useSave } from '@/shell/saving/use-save'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import { OneFieldForm } from './one-field-form'

export function WalletPage() {
  const wallet = usePageData(walletQuery())
  const ledger = usePageData(walletTransactionsQuery())
  return (
    <AppScaffold title="محفظتي" onRefresh={() => Promise.all([wallet.reload(), ledger.reload()])}>
      <PageState of={wallet} errorTitle="تعذر تحميل المحفظة">
        {({ balance, currency }) => (
          <div className="mx-auto grid max-w-3xl grid-cols-1 gap-3">
            <AppCommerceHero
              icon={WalletIcon}
              title={formatMoney(balance, currency, { decimals: 2 })}
              subtitle="الرصيد المتاح في المحفظة"
            />
            <TopUpForm />
            <AppPanel title="آخر العمليات">
              <PageState of={ledger} empty={<p className="text-muted">لا توجد عمليات حتى الآن.</p>}>
                {entries => <div className="divide-y divide-line">{entries.map(ledgerRow)}</div>}
              </PageState>
            </AppPanel>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function TopUpForm() {
  const form = useFields(
    { amount: '' },
    { amount: number({ above: 0 }) },
    { draft: personalDraft('brintova.wallet-top-up') },
  )
  const save = useSave(
    form,
    ({ amount, ...rest }) =>
      walletLoyaltyRepository.topUpWallet({ ...nothingLeft(rest), amount: parseTypedNumber(amount) ?? 0 }),
    {
      done: 'تم إرسال طلب الشحن للمراجعة',
      onDone: () => form.set({ amount: '' }),
    },
  )
  return (
    <AppCard>
      <OneFieldForm of={save} label="طلب شحن المحفظة" busyLabel="جاري الإرسال...">
        <AppTextField label="مبلغ الشحن" keyboard="decimal" {...form.field('amount')} />
      </OneFieldForm>
    </AppCard>
  )
}

function ledgerRow({ transactionType, amount, description, direction }: WalletTransaction, key: number) {
  // The direction (in or out) already tells the sign.
  const shown = formatNumber(direction ? Math.abs(amount) : amount, { decimals: 2 })
  const tone = direction.toUpperCase() === 'CREDIT' ? 'success' : 'neutral'
  return (
    <AppTile
      key={key}
      title={`${labelIn(walletEntryTypes, transactionType)}: ${shown}`}
      text={description}
      trailing={direction && <AppCardStatus tone={tone} label={labelIn(walletDirections, direction)} />}
    />
  )
}

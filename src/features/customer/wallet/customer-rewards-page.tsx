import { counted } from '@/core/format/counted'
import { formatMoney, formatNumber, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { addressOf } from '@/core/routes/address'
import { labelIn } from '@/core/texts/labels'
import { useAuth } from '@/data/auth/auth-controller'
import { customerRepository, type LoyaltyTransaction, type WalletTransaction } from '@/data/rewards/customer-repository'
import { pointSources, pointTypes, walletEntryTypes } from '@/data/rewards/reward-labels'
import { loyaltyTransactionsQuery, rewardsSummaryQuery, walletTransactionsQuery } from '@/data/rewards/rewards-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useSave } from '@/shell/saving/use-save'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import { OneFieldForm } from './one-field-form'
import { ReferralDashboardContent } from './referral-dashboard'

const title = 'المحفظة والمكافآت'
/** Whoever comes back sees the last balances at once, while they load anew. */
const kept = { gcTime: Infinity, refetchOnMount: 'always' } as const
const latest = 5

export function CustomerRewardsPage() {
  if (useAuth(auth => Boolean(auth.user))) return <Rewards />
  return (
    <AppScaffold title={title}>
      <AppEmptyState
        icon={LockIcon}
        title="سجل دخولك لعرض محفظتك"
        message="النقاط والمحفظة وكود الإحالة مرتبطة بحسابك الشخصي."
        actionLabel="تسجيل الدخول"
        actionHref={addressOf('/login', { returnTo: '/customer/rewards' })}
      />
    </AppScaffold>
  )
}

function Rewards() {
  const page = useSources(
    {
      summary: { ...rewardsSummaryQuery(), ...kept },
      points: { ...loyaltyTransactionsQuery(), ...kept },
      wallet: { ...walletTransactionsQuery(), ...kept },
    },
    { needs: ['summary', 'points', 'wallet'] },
  )
  return (
    <AppScaffold title={title} onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر تحميل المكافآت">
        {({ summary, points, wallet }) => (
          <div className="@container grid grid-cols-1 gap-3">
            <AppCommerceHero
              icon={WalletIcon}
              title="رصيدك في برنتوفا"
              subtitle="حوّل نقاطك إلى رصيد في محفظتك، وادفع به طلباتك."
              secondaryLabel="شحن المحفظة"
              secondaryHref="/customer/wallet"
            >
              <AppHeroFigures
                figures={[
                  [formatMoney(summary.walletBalance), 'المحفظة'],
                  [summary.pointsBalance, 'النقاط'],
                ]}
              />
            </AppCommerceHero>
            <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-2">
              <div className="grid grid-cols-1 gap-3">
                <RedeemPanel balance={summary.pointsBalance} />
                <ReferralDashboardContent />
              </div>
              <div className="grid grid-cols-1 gap-3">
                <AppPanel title="آخر عمليات النقاط">
                  <div className="divide-y divide-line">{points.slice(0, latest).map(pointsRow)}</div>
                  {!points.length && <p className="text-muted">لا توجد عمليات نقاط حتى الآن</p>}
                </AppPanel>
                <AppPanel title="آخر عمليات المحفظة">
                  <div className="divide-y divide-line">{wallet.slice(0, latest).map(walletRow)}</div>
                  {!wallet.length && <p className="text-muted">لا توجد عمليات محفظة حتى الآن</p>}
                </AppPanel>
              </div>
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function RedeemPanel({ balance }: { balance: number }) {
  const form = useFields(
    { points: '' },
    { points: number({ whole: true, above: 0, max: balance, message: 'أدخل عدد نقاط صحيح ومتاح' }) },
  )
  const save = useSave(
    form,
    ({ points, ...rest }) =>
      customerRepository.redeemPoints({ ...nothingLeft(rest), points: parseTypedNumber(points) ?? 0 }),
    {
      done: 'تم تحويل النقاط إلى المحفظة',
      lookIn: 'رصيد نقاطك',
      onDone: () => form.set({ points: '' }),
    },
  )
  return (
    <AppPanel stack title="استبدال النقاط">
      <OneFieldForm of={save} label="تحويل إلى المحفظة" busyLabel="جاري التحويل...">
        <AppTextField label="عدد النقاط" keyboard="number" icon={StarIcon} {...form.field('points')} />
      </OneFieldForm>
    </AppPanel>
  )
}

const pointsRow = ({ points, transactionType, referenceType }: LoyaltyTransaction, key: number) => (
  <AppTile
    key={key}
    icon={StarIcon}
    title={counted(points, 'نقطة', 'نقاط')}
    text={`${labelIn(pointTypes, transactionType)} - ${labelIn(pointSources, referenceType)}`}
  />
)

const walletRow = ({ amount, transactionType, balanceAfter }: WalletTransaction, key: number) => (
  <AppTile
    key={key}
    icon={WalletIcon}
    title={formatMoney(amount)}
    text={`${labelIn(walletEntryTypes, transactionType)} • الرصيد بعد العملية ${formatNumber(balanceAfter)}`}
  />
)

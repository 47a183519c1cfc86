import { financeMoney } from '@/data/finance/finance-labels'
import type { FinanceStats } from '@/data/finance/finance-stats'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppNotice } from '@/ui/feedback/app-notice'
import BankIcon from '~icons/material-symbols/account-balance-rounded'
import HandshakeIcon from '~icons/material-symbols/handshake-rounded'
import PaymentsIcon from '~icons/material-symbols/payments-rounded'
import PercentIcon from '~icons/material-symbols/percent-rounded'
import OfferIcon from '~icons/material-symbols/sell'
import StoreIcon from '~icons/material-symbols/storefront-rounded'
import UndoIcon from '~icons/material-symbols/undo-rounded'
import { MetricGrid } from '../parts/figures'

const figure = (amount: number | null) => (amount === null ? '—' : financeMoney(amount))

export function FinanceHeader({ stats }: { stats: FinanceStats }) {
  const { books, pendingCount } = stats
  const booksState = books ? (books.isBalanced ? 'متوازنة' : 'تحتاج مراجعة') : '—'
  return (
    <AppCommerceHero
      low
      icon={BankIcon}
      title="المركز المالي المحاسبي"
      subtitle="متابعة المدفوعات، العمولات، الخصومات، التسويات، والقيود المحاسبية على مستوى المنصة."
    >
      <AppHeroFigures
        figures={[
          [pendingCount ?? '—', 'قيد المعالجة', 'text-warning'],
          [booksState, 'حالة القيود', books?.isBalanced ? 'text-success' : 'text-warning'],
          [figure(stats.totalPayments), 'إجمالي التحصيل'],
          [figure(stats.platformProfit), 'ربح المنصة'],
          [figure(stats.totalProviderNet), 'صافي المزودين'],
          [figure(stats.pendingBalance), 'رصيد معلق'],
        ]}
      />
    </AppCommerceHero>
  )
}

export function Totals({ stats }: { stats: FinanceStats }) {
  const { totalCommission, totalRefunds } = stats
  return (
    <>
      <MetricGrid
        metrics={[
          ['إجمالي المدفوعات', figure(stats.totalPayments), PaymentsIcon],
          ['خصومات وكوبونات', figure(stats.totalDiscounts), OfferIcon, 'warning'],
          ['عمولات المنصة', figure(totalCommission), PercentIcon, 'info'],
          ['صافي المزودين', figure(stats.totalProviderNet), StoreIcon, 'success'],
          ['الاستردادات', figure(totalRefunds), UndoIcon, 'error'],
          ['التسويات المدفوعة', figure(stats.totalSettlements), HandshakeIcon],
        ]}
      />
      <p className="text-sm text-muted">ربح المنصة هنا بعد طرح الاستردادات، ودون عمولات الدفع النقدي.</p>
    </>
  )
}

export function AccountingHealth({ books }: Pick<FinanceStats, 'books'>) {
  if (!books) return null
  return (
    <AppNotice tone={books.isBalanced ? 'success' : 'warning'}>
      <details open={!books.isBalanced}>
        <summary className="-my-3 cursor-pointer py-3 font-bold">
          {books.isBalanced ? 'القيود المحاسبية متوازنة' : 'توجد فروقات تحتاج مراجعة'}
        </summary>
        مدين {financeMoney(books.debit)} • دائن {financeMoney(books.credit)} • فرق {financeMoney(books.difference)}
      </details>
    </AppNotice>
  )
}

import type { MerchantFinanceSummary } from '@/data/merchant/finance/finance-models'
import { merchantFinanceSummaryQuery } from '@/data/merchant/finance/merchant-finance-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppNotice } from '@/ui/feedback/app-notice'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import PolicyIcon from '~icons/material-symbols/verified-user-outline-rounded'
import {
  CopyStatementButton,
  FinanceStatusPanel,
  FinanceSummaryGrid,
  LedgerList,
  RecentInvoices,
  RecentPayments,
} from './finance-panels'

const hasFinancialData = (one: MerchantFinanceSummary) =>
  [
    one.totalSales,
    one.collected,
    one.pendingBalance,
    one.invoiceCount,
    one.recentPayments.length,
    one.recentInvoices.length,
  ].some(figure => figure > 0)

export function MerchantFinanceOverviewPage() {
  const page = usePageData(merchantFinanceSummaryQuery())
  return (
    <DashboardShell
      sections
      title="مالية المتجر"
      subtitle="مبيعات المتجر ومدفوعات العملاء والفواتير وحسابات الدفع الخاصة بك."
      onRefresh={page.reload}
      actions={page.data && <CopyStatementButton />}
    >
      <PageState of={page} errorTitle="تعذر تحميل البيانات المالية">
        {summary => (
          <>
            <FinanceSummaryGrid summary={summary} />
            {summary.financeSummaryFromOrders && (
              <AppNotice icon={SyncIcon}>
                <b className="block">البيانات مرتبطة بطلبات متجرك مباشرة</b>
                {
                  'تظهر الطلبات الجديدة وقيد التنفيذ ضمن الإجمالي والمدفوعات قيد التأكيد، ولا يلزم انتظار اكتمال الطلب حتى يظهر في مالية المتجر.'
                }
              </AppNotice>
            )}
            {!hasFinancialData(summary) && (
              <AppNotice icon={ReceiptIcon}>
                <b className="block">لا توجد عمليات مالية بعد</b>
                ستظهر هنا قيمة الطلبات والمدفوعات فور إنشاء أول طلب غير ملغي في متجرك.
              </AppNotice>
            )}
            <div className="grid grid-cols-1 gap-4 xl:grid-cols-3">
              <FinanceStatusPanel summary={summary} />
              <RecentInvoices recentInvoices={summary.recentInvoices} />
              <RecentPayments recentPayments={summary.recentPayments} />
            </div>
            <LedgerList ledger={summary.ledger} />
            <AppNotice icon={PolicyIcon}>
              <b className="block">سياسة مالية واضحة</b>
              {
                'علاقة المتجر بالمنصة قائمة على الاشتراك فقط. مدفوعات العملاء تخص متجرك وتصل مباشرة إلى حسابات الدفع التي أضفتها، بينما تتم متابعة الطلبات والفواتير من هذه الصفحة.'
              }
            </AppNotice>
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

import type { StoreAuditEntry } from '@/data/merchant/team/audit-entry'
import { storeAuditLogQuery } from '@/data/merchant/team/team-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'

const columns: Columns<StoreAuditEntry> = [
  { title: 'العملية', cell: entry => entry.action, note: entry => entry.actor && `بواسطة: ${entry.actor}` },
  { title: 'العنصر', cell: entry => entry.entity },
  { title: 'الوقت', cell: entry => entry.time },
]

export function MerchantAuditLogPage() {
  const log = usePageData(storeAuditLogQuery())
  return (
    <DashboardShell
      sections
      title="سجل النشاط"
      subtitle="تتبع العمليات الحساسة مثل تعديل الأسعار والمخزون"
      onRefresh={log.reload}
    >
      <PageState
        of={log}
        errorTitle="تعذر تحميل سجل النشاط"
        empty={<AppEmptyState title="لا توجد عمليات مسجلة" message="عند تنفيذ عمليات حساسة ستظهر هنا." />}
      >
        {entries => (
          <>
            <SectionTitle title="آخر السجلات" trailing={<span className="text-sm text-muted">{entries.length}</span>} />
            <AppList label="سجل النشاط" rows={entries} keyOf={entry => entry.key} columns={columns} />
          </>
        )}
      </PageState>
    </DashboardShell>
  )
}

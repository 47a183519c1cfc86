import { type ImportJob, importStatus } from '@/data/product-imports/import-job'
import { productImportJobsQuery } from '@/data/product-imports/import-queries'
import { productImportsRepository } from '@/data/product-imports/product-imports-repository'
import { errorsAction } from '@/features/shared/listings/import-errors'
import { askImport } from '@/features/shared/listings/import-question'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { UploadCard } from './upload-card'

const columns: Columns<ImportJob> = [
  {
    title: 'الملف',
    cell: job => job.fileName || 'ملف منتجات',
    note: job =>
      `الإجمالي: ${job.totalRows} | صحيح: ${job.validRows} | أخطاء: ${job.invalidRows} | مستورد: ${job.importedRows}`,
  },
  { title: 'الحالة', cell: job => <AppCardStatus {...importStatus(job)} />, onCard: 'corner' },
]

export function ProductImportsPage() {
  const jobs = usePageData(productImportJobsQuery())
  const mayImport = useMay(
    'merchant.products.manage',
    'merchant.products.import',
    'workshop.inventory.manage',
    'warehouse.inventory.manage',
  )
  const confirm = useAction((jobId: string) => productImportsRepository.confirm(jobId), {
    done: job => `تم التأكيد. المستورد: ${job.importedRows}`,
  })

  return (
    <DashboardShell title="استيراد المنتجات" onRefresh={jobs.reload}>
      <div className="grid grid-cols-1 gap-3">
        <AppCommerceHero
          title="استيراد Excel"
          subtitle="ارفع ملف المنتجات بعد اعتماد حسابك. النظام يقرأ الصفوف، يعرض الأخطاء، ثم يحفظ المنتجات الصحيحة بعد التأكيد."
        />
        {mayImport && <UploadCard />}
        <SectionTitle title="عمليات الاستيراد السابقة" />
        <PageState of={jobs} empty={<AppEmptyState title="لا توجد عمليات استيراد بعد" />}>
          {rows => (
            <AppList
              label="عمليات الاستيراد السابقة"
              rows={rows}
              keyOf={job => job.id}
              columns={columns}
              actions={job => [
                mayImport &&
                  job.status === 'READY_TO_CONFIRM' && {
                    label: 'تأكيد الاستيراد',
                    onPress: async () => (await askImport(job.id)) && confirm.run(job.id),
                    busy: confirm.busyWith(job.id),
                  },
                errorsAction(job),
              ]}
            />
          )}
        </PageState>
      </div>
    </DashboardShell>
  )
}

import { personalDraft } from '@/data/auth/personal-draft'
import { type ImportJob, importStatus } from '@/data/product-imports/import-job'
import { storeImportJobsQuery } from '@/data/product-imports/import-queries'
import { storeImportJobsRepository as repository } from '@/data/product-imports/store-import-jobs-repository'
import { errorsAction } from '@/features/shared/listings/import-errors'
import { askImport } from '@/features/shared/listings/import-question'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import CloudIcon from '~icons/material-symbols/cloud-upload-outline-rounded'
import PlayIcon from '~icons/material-symbols/play-arrow-outline-rounded'
import UploadIcon from '~icons/material-symbols/upload-file-outline-rounded'

const columns: Columns<ImportJob> = [
  {
    title: 'الملف',
    cell: job => job.fileName || 'ملف استيراد',
    note: job => `الإجمالي: ${job.totalRows} • صحيح: ${job.validRows} • أخطاء: ${job.invalidRows}`,
  },
  { title: 'الحالة', cell: job => <AppCardStatus {...importStatus(job)} />, onCard: 'corner' },
]

const canRun = (job: ImportJob) => job.id !== '' && ['READY_TO_IMPORT', 'VALIDATION_FAILED'].includes(job.status)

export function MerchantBulkImportPage() {
  const jobs = usePageData(storeImportJobsQuery())
  const mayImport = useMay('merchant.products.manage', 'merchant.products.import')
  const execute = useAction((jobId: string) => repository.executeImportJob(jobId), { lookIn: 'قائمة المنتجات' })

  return (
    <DashboardShell sections title="الاستيراد الجماعي" subtitle="أضف منتجات كثيرة من ملف واحد" onRefresh={jobs.reload}>
      {mayImport && <NewJobForm />}
      <PageState
        of={jobs}
        errorTitle="تعذر تحميل مهام الاستيراد"
        empty={<AppEmptyState icon={UploadIcon} title="لا توجد مهام استيراد" message="أنشئ مهمة استيراد لتظهر هنا." />}
      >
        {rows => (
          <AppList
            label="مهام الاستيراد"
            rows={rows}
            keyOf={job => job.id}
            columns={columns}
            actions={job => [
              mayImport &&
                canRun(job) && {
                  label: 'تنفيذ الاستيراد',
                  icon: PlayIcon,
                  onPress: async () => (await askImport(job.id)) && execute.run(job.id),
                  busy: execute.busyWith(job.id),
                },
              errorsAction(job),
            ]}
          />
        )}
      </PageState>
    </DashboardShell>
  )
}

const blankJob = { fileName: '', fileUrl: '' }

function NewJobForm() {
  const form = useFields(blankJob, { fileName: required() }, { draft: personalDraft('brintova.new-import-job') })
  const create = useSave(form, values => repository.createImportJob(values), {
    lookIn: 'قائمة مهام الاستيراد',
    onDone: () => form.refill(blankJob),
  })
  return (
    <AppCard className="grid grid-cols-1 gap-3 md:grid-cols-2">
      <SaveForm of={create}>
        <AppTextField label="اسم الملف" hint="products.csv" {...form.field('fileName')} />
        <AppTextField label="رابط الملف" hint="اختياري إذا كان الملف مرفوعاً مسبقاً" {...form.field('fileUrl')} />
      </SaveForm>
      <AppButton
        icon={CloudIcon}
        label="إنشاء مهمة استيراد"
        busy={create.busy}
        onPress={create.submit}
        className="md:w-fit"
      />
    </AppCard>
  )
}

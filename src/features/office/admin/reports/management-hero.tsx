import { useQueryClient } from '@tanstack/react-query'
import { type ExportKind, exportReport } from '@/data/admin/reports/exports/export-report'
import { loadReport } from '@/data/admin/reports/report-bundle'
import { type AdminManagementFilters, periodLabel } from '@/data/admin/reports/report-filters'
import { keepDatesWhole } from '@/data/admin/reports/report-words'
import { useExport } from '@/shell/page/use-export'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { isolate } from '@/ui/text/isolate'
import DownloadIcon from '~icons/material-symbols/download-rounded'

interface ManagementHeroProps {
  filters: AdminManagementFilters
  generatedBy: string
  /** Every source has answered its last load. */
  isLive: boolean
}

export function ManagementHero({ filters, generatedBy, isLive }: ManagementHeroProps) {
  const client = useQueryClient()
  const exporting = useExport(
    async (kind: ExportKind) => exportReport(kind, await loadReport(client, filters), generatedBy),
    {
      done: name => `تم تصدير التقرير بنجاح إلى التنزيلات: ${name}`,
      failed: reason => `تعذر تصدير التقرير: ${reason}`,
    },
  )
  const exportAs = (kind: ExportKind) => ({ busy: exporting.busyWith(kind), onPress: () => exporting.run(kind) })
  const facts = [
    ['الفترة', keepDatesWhole(periodLabel(filters))],
    ['المصدر', 'بيانات برنتوفا'],
    ['تم الإنشاء بواسطة', generatedBy],
  ]

  return (
    <AppCommerceHero
      eyebrow={isLive ? 'لوحة الإدارة العليا • بيانات مباشرة' : 'لوحة الإدارة العليا'}
      subtitle="تقارير إدارية تنفيذية تركز على اشتراكات المنصة، رصيد النظام، مزودي الخدمة، الحسابات، الاعتمادات والتنبيهات المهمة للإدارة."
    >
      <dl className="flex flex-wrap gap-x-4 gap-y-0.5 text-xs wrap-anywhere">
        {facts.map(([label, value]) => (
          <div key={label} className="flex gap-1">
            <dt className="text-white/80">{label}:</dt>
            <dd className="font-bold">{isolate(value)}</dd>
          </div>
        ))}
      </dl>
      <fieldset aria-label="تصدير التقرير" className="flex min-w-0 flex-wrap items-center gap-2">
        <AppButton small icon={DownloadIcon} label="تصدير PDF" {...exportAs('pdf')} />
        <AppButton small tone="soft" label="Excel" {...exportAs('excel')} />
        <AppButton small tone="soft" label="CSV" {...exportAs('csv')} />
        <p className="text-xs text-white/80 @max-lg:hidden">
          <b className="block">تصدير التقرير</b>
          PDF، Excel، CSV
        </p>
      </fieldset>
    </AppCommerceHero>
  )
}

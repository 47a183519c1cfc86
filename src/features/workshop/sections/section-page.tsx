import type { ReactNode } from 'react'
import type { Section } from '@/data/workshop/sections/extended-repository'
import { sectionLabel } from '@/data/workshop/sections/labels'
import { figureText, withoutZeros } from '@/data/workshop/sections/sums'
import { StockFigures } from '@/features/shared/stock/stock-figures'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import type { Icon } from '@/ui/icon'

interface SectionPageProps<Item> {
  title: string
  subtitle: string
  icon: Icon
  of: PageData<Section<Item>>
  filters: ReactNode
  /** The list; `empty` stands in its place when there are no rows. */
  children: (items: Item[], empty: ReactNode) => ReactNode
}

/** What the workshop's lists have alike: filters, the server's summary, and the records. */
export function SectionPage<Item>({ icon, of, filters, children, ...frame }: SectionPageProps<Item>) {
  return (
    <DashboardShell {...frame} onRefresh={of.reload}>
      {filters}
      <PageState of={of} errorTitle="تعذر تحميل البيانات">
        {({ summary, items }) => (
          <div className="grid grid-cols-1 gap-3">
            {summary.length > 0 && (
              <StockFigures
                figures={summary.map(([key, value]) => [sectionLabel(key), figureText(key, withoutZeros(value))])}
              />
            )}
            {children(items, <AppEmptyState icon={icon} title="لا توجد بيانات في هذا القسم حاليًا." />)}
          </div>
        )}
      </PageState>
    </DashboardShell>
  )
}

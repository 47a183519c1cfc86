import { choicesOf } from '@/core/texts/labels'
import { operationTypeLabels, providerTypeLabels } from '@/data/finance/finance-labels'
import type { Records } from '@/data/finance/finance-stats'
import { FilterBar } from '@/shell/lists/filter-bar'
import type { Filters } from '@/shell/lists/use-filters'
import { useFollowing } from '@/shell/lists/use-following'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import { FilterFields } from '../parts/filter-fields'
import { filterSummary, optionsOf, type ReviewFilters } from './review-filters'

interface Props {
  filters: Filters<ReviewFilters>
  /** All that was loaded, so that the choices do not shrink with the filters. */
  records: Records
}

const statuses = {
  PENDING: 'معلق',
  PENDING_REVIEW: 'بانتظار المراجعة',
  APPROVED: 'معتمد',
  PAID: 'مدفوع / مسوى',
  REJECTED: 'مرفوض',
  REFUNDED: 'مسترد',
  FAILED: 'فاشل / ملغي',
}

function ReviewFilterFields({ filters, records }: Props) {
  const dropdowns = [
    ['status', 'الحالة', 'كل الحالات', choicesOf(statuses)],
    ['providerType', 'نوع المزود', 'كل المزودين', choicesOf(providerTypeLabels)],
    ['providerName', 'المتجر / الورشة', 'كل المتاجر والورش', optionsOf(records, 'providerName')],
    ['type', 'نوع العملية', 'كل العمليات', choicesOf(operationTypeLabels)],
    ['governorate', 'المحافظة', 'كل المحافظات', optionsOf(records, 'governorate')],
    ['city', 'المدينة', 'كل المدن', optionsOf(records, 'city')],
    ['branch', 'الفرع', 'كل الفروع', optionsOf(records, 'branch')],
  ] as const
  return (
    <FilterFields
      filters={filters}
      dropdowns={dropdowns}
      heldLabelOf={name => filters.values[name].replaceAll('_', ' ')}
    />
  )
}

export function ReviewFilterBar({ filters, records, found }: Props & { found?: number }) {
  return (
    <FilterBar
      filters={filters}
      found={found}
      hint="بحث برقم الطلب، العميل، المتجر، المرجع أو القيد"
      fields={useFollowing(ReviewFilterFields, { records })}
      sheet={{ title: 'الفلاتر المتقدمة', applyLabel: 'تطبيق', resetLabel: 'إعادة' }}
    >
      <p className={cx('text-sm text-muted', !filters.active && 'max-sm:hidden')}>
        <b>فلترة ذكية:</b> {isolate(filterSummary(filters.values))}
      </p>
    </FilterBar>
  )
}

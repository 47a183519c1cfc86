import type { OrdersFilters } from '@/data/orders/visible-orders'
import { askFilters } from '@/shell/lists/ask-filters'
import type { Filters } from '@/shell/lists/use-filters'
import { AppDateRangeField } from '@/ui/fields/app-date-field'
import { AppChip } from '@/ui/fields/toggles'
import { SearchFilterSection } from '@/ui/search/search-filter-sheet'

const payments: [OrdersFilters['payment'], string][] = [
  ['all', 'الكل'],
  ['UNPAID', 'غير مدفوع'],
  ['PENDING_REVIEW', 'قيد المراجعة'],
  ['PAID', 'مدفوع'],
  ['REFUNDED', 'مسترد'],
]
const fulfillments: [OrdersFilters['fulfillment'], string][] = [
  ['all', 'الكل'],
  ['DELIVERY', 'توصيل'],
  ['PICKUP', 'استلام'],
]

function OrderFilterFields({ filters: { values, set } }: { filters: Filters<OrdersFilters> }) {
  const year = new Date().getFullYear()
  return (
    <>
      <SearchFilterSection title="حالة الدفع">
        <div className="flex flex-wrap gap-2">
          {payments.map(([payment, label]) => (
            <AppChip
              key={payment}
              label={label}
              selected={payment === values.payment}
              onPress={() => set({ payment })}
            />
          ))}
        </div>
      </SearchFilterSection>
      <SearchFilterSection title="طريقة التسليم">
        <div className="flex flex-wrap gap-2">
          {fulfillments.map(([fulfillment, label]) => (
            <AppChip
              key={fulfillment}
              label={label}
              selected={fulfillment === values.fulfillment}
              onPress={() => set({ fulfillment })}
            />
          ))}
        </div>
      </SearchFilterSection>
      <SearchFilterSection title="اختيار الفترة">
        <AppDateRangeField
          value={values.range}
          onChange={range => set({ range })}
          min={`${year - 2}-01-01`}
          max={`${year + 1}-01-01`}
          clearable
        />
      </SearchFilterSection>
    </>
  )
}

export const askOrderFilters = (filters: Filters<OrdersFilters>) =>
  askFilters(filters, OrderFilterFields, { title: 'فلاتر الطلبات', applyLabel: 'تطبيق', resetLabel: 'مسح' })

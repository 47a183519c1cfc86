import { useState } from 'react'
import { noFilters, type OrdersFilters } from '@/data/orders/visible-orders'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppDateRangeField } from '@/ui/fields/app-date-field'
import { AppChip } from '@/ui/fields/toggles'
import { SearchFilterSection, SearchSheetScaffold } from '@/ui/search/search-filter-sheet'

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

function FiltersSheet({ filters, answer }: { filters: OrdersFilters } & Asked<OrdersFilters>) {
  const [chosen, setChosen] = useState(filters)
  const year = new Date().getFullYear()
  return (
    <SearchSheetScaffold
      title="فلاتر الطلبات"
      applyLabel="تطبيق"
      onApply={() => answer(chosen)}
      resetLabel="مسح"
      onReset={() => setChosen(noFilters)}
      onClose={() => answer()}
    >
      <SearchFilterSection title="حالة الدفع">
        <div className="flex flex-wrap gap-2">
          {payments.map(([payment, label]) => (
            <AppChip
              key={payment}
              label={label}
              selected={payment === chosen.payment}
              onPress={() => setChosen({ ...chosen, payment })}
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
              selected={fulfillment === chosen.fulfillment}
              onPress={() => setChosen({ ...chosen, fulfillment })}
            />
          ))}
        </div>
      </SearchFilterSection>
      <SearchFilterSection title="اختيار الفترة">
        <AppDateRangeField
          value={chosen.range}
          onChange={range => setChosen({ ...chosen, range })}
          min={`${year - 2}-01-01`}
          max={`${year + 1}-01-01`}
          clearable
        />
      </SearchFilterSection>
    </SearchSheetScaffold>
  )
}

/** The filters that the person applied; nothing when the sheet was closed without. */
export const askFilters = (filters: OrdersFilters) =>
  ask<{ filters: OrdersFilters }, OrdersFilters>(FiltersSheet, { filters })

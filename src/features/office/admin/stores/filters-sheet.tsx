import { useState } from 'react'
import { choicesOf, textChoices } from '@/core/texts/labels'
import { noStoreFilters, type StoreFilters, type StoresSummary } from '@/data/admin/stores/store-filters'
import { storeStatusLabels, storeSubscriptionLabels, verificationLabels } from '@/data/admin/stores/store-labels'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { SearchSheetScaffold } from '@/ui/search/search-filter-sheet'

interface FiltersSheetProps {
  filters: StoreFilters
  summary: StoresSummary
}

/** Clearing here also empties the search and goes back to the first tab. */
export function FiltersSheet({ filters, summary, answer }: FiltersSheetProps & Asked<StoreFilters>) {
  const [values, setValues] = useState(filters)
  const fields = [
    ['status', 'الحالة', 'كل الحالات', choicesOf(storeStatusLabels)],
    ['governorate', 'المحافظة', 'كل المحافظات', textChoices(summary.governorates)],
    ['city', 'المدينة', 'كل المدن', textChoices(summary.cities)],
    ['branch', 'الفرع', 'كل الفروع', textChoices(summary.branchNames)],
    ['verification', 'حالة الاعتماد', 'كل حالات الاعتماد', choicesOf(verificationLabels)],
    ['subscription', 'حالة الاشتراك', 'كل حالات الاشتراك', choicesOf(storeSubscriptionLabels)],
  ] as const

  return (
    <SearchSheetScaffold
      title="فلاتر المتاجر"
      subtitle="اختر الحالة والموقع والفرع من قوائم منسدلة."
      applyLabel="تطبيق"
      resetLabel="مسح"
      onApply={() => answer(values)}
      onReset={() => answer(noStoreFilters)}
      onClose={() => answer()}
    >
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2">
        {fields.map(([name, label, all, choices]) => (
          <AppDropdown
            key={name}
            label={label}
            value={values[name]}
            heldLabel={values[name]}
            choices={[{ value: 'ALL', label: all }, ...choices]}
            onChange={value => setValues({ ...values, [name]: value ?? 'ALL' })}
          />
        ))}
      </div>
    </SearchSheetScaffold>
  )
}

import { useState } from 'react'
import { passes } from '@/core/search/row-search'
import { placeLevels } from '@/data/admin/orders/goods-filters'
import type { ProviderChoice } from '@/data/admin/products/provider-choices'
import { Pair } from '@/features/shared/listings/listing-fields'
import { useSearch } from '@/shell/lists/use-search'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { ProviderChooser } from '@/ui/field-groups/provider-chooser'
import { anyProvider, isWithin } from '@/ui/field-groups/provider-filter'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { FormSearchField, firstChoices } from '@/ui/fields/form-search-field'
import { AppExpander } from '@/ui/layout/app-expander'
import { Joined } from '@/ui/text/joined'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'

const providerTypes = [
  { value: 'ALL', label: 'كل الأنواع' },
  { value: 'MERCHANT', label: 'متاجر' },
  { value: 'WORKSHOP', label: 'ورش' },
]

export function ProviderTypeField(props: { value: string; onChange: (changes: { providerType: string }) => void }) {
  return (
    <AppDropdown
      label="نوع المزود"
      choices={providerTypes}
      value={props.value}
      onChange={type => props.onChange({ providerType: type ?? 'ALL' })}
    />
  )
}

const noFilters = { q: '', providerType: 'ALL', ...anyProvider }

/** Narrows the providers that are offered. It never changes which one is chosen. */
export function useProviderFilter(all: readonly ProviderChoice[]) {
  const [values, setValues] = useState(noFilters)
  const offered = useSearch(all, values.q, choice => choice.searchFields).filter(
    choice => passes(values.providerType, choice.providerType) && isWithin(choice.place, values),
  )
  const set = (changes: Partial<typeof values>) => setValues(now => ({ ...now, ...changes }))
  return { all, offered, values, set }
}

interface ProviderPickerProps {
  filter: ReturnType<typeof useProviderFilter>
  value: string
  onChange: (key: string | null) => void
  error?: string
}

export function ProviderSmartFilterCard({ filter, value, ...field }: ProviderPickerProps) {
  const { all, offered, values, set } = filter
  const chosen = all.find(choice => choice.key === value)
  return (
    <>
      <AppExpander
        title="اختيار المزود بفلترة ذكية"
        subtitle="ابحث عن المتجر/الورشة أو حدد المحافظة والمدينة والمديرية والفرع."
      >
        <div className="grid grid-cols-1 gap-3">
          <FormSearchField label="بحث سريع عن مزود أو فرع أو منطقة" value={values.q} onChange={q => set({ q })} />
          <Pair>
            <ProviderTypeField value={values.providerType} onChange={set} />
            <ProviderChooser places={all.map(one => one.place)} levels={placeLevels} value={values} onChange={set} />
          </Pair>
          <AppButton small tone="ghost" label="مسح البحث والفلاتر" onPress={() => set(noFilters)} />
        </div>
      </AppExpander>
      <AppDropdown
        label={`المتجر / الورشة (${offered.length})`}
        heldLabel={chosen?.dropdownLabel}
        {...firstChoices(offered.map(choice => ({ value: choice.key, label: choice.dropdownLabel })))}
        value={chosen && offered.includes(chosen) ? value : null}
        {...field}
      />
      {!offered.length ? (
        <AppNotice tone="danger">لا توجد نتائج مطابقة. امسح الفلاتر أو جرّب كلمة بحث أخرى.</AppNotice>
      ) : chosen ? (
        <AppNotice tone="success" icon={CheckIcon}>
          <Joined parts={[chosen.storeName, ...chosen.details]} />
        </AppNotice>
      ) : (
        <AppNotice>اختر مزودًا من النتائج قبل حفظ المنتج.</AppNotice>
      )}
    </>
  )
}

import { AppButton } from '@/ui/buttons/app-button'
import { AppEmptyState } from '@/ui/feedback/states'
import SearchOffIcon from '~icons/material-symbols/search-off-rounded'
import type { SearchFilters } from '../filters/search-filters'

interface NoSearchResultsProps {
  /** Only parts for the customer's car, or near their place, were looked for. */
  byCar: boolean
  byCity: boolean
  onWiden: (scope: Partial<SearchFilters>) => void
  /** Missing while no filter is in use. */
  onReset?: () => void
  onNarrow: () => void
}

/** The car and the place hide most of the market, so the way past them comes first. */
export function NoSearchResults({ byCar, byCity, onWiden, onReset, onNarrow }: NoSearchResultsProps) {
  const filters = onReset
    ? { label: 'إعادة تعيين الفلاتر', onPress: onReset }
    : { label: 'تعديل الفلاتر', onPress: onNarrow }
  return (
    <AppEmptyState
      icon={SearchOffIcon}
      title="لا توجد نتائج مطابقة"
      message={
        <>
          جرّب اسم القطعة أو SKU/OEM، أو وسّع الفلاتر مثل المدينة والسيارة والسعر.
          <span className="mt-5 grid justify-items-center gap-3">
            {(byCar || byCity) && <b className="text-ink">نطاق المطابقة</b>}
            {byCar && <AppButton label="البحث في جميع السيارات" onPress={() => onWiden({ ignoreVehicle: true })} />}
            {byCity && (
              <AppButton
                outlined={byCar}
                label="البحث في جميع المدن"
                onPress={() => onWiden({ ignoreSavedCity: true })}
              />
            )}
            <AppButton outlined={byCar || byCity} {...filters} />
          </span>
        </>
      }
    />
  )
}

import { textChoices } from '@/core/texts/labels'
import {
  type AdminDatePreset,
  type AdminManagementFilterOptions,
  type AdminManagementFilters,
  activeFilterItems,
  clearedFilters,
  datePresets,
  filtersForPreset,
  periodLabel,
} from '@/data/admin/reports/report-filters'
import { filterReachText, keepDatesWhole } from '@/data/admin/reports/report-words'
import type { Filters } from '@/shell/lists/use-filters'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppExpander } from '@/ui/layout/app-expander'
import { useWide } from '@/ui/use-wide'
import RangeIcon from '~icons/material-symbols/date-range-outline-rounded'
import FilterIcon from '~icons/material-symbols/filter-alt-outline'
import ClearIcon from '~icons/material-symbols/restart-alt-rounded'
import { CustomRangeDialog } from './custom-range-dialog'

interface FiltersPanelProps {
  filters: Filters<AdminManagementFilters>
  options: AdminManagementFilterOptions
  loading: boolean
  listsFailed: boolean
}

const allOr = (options: string[]) => [{ value: '', label: 'الكل' }, ...textChoices(options)]

/** Folded on a phone, so that the figures are in sight; the filters in force always show. */
export function FiltersPanel({ filters, options, loading, listsFailed }: FiltersPanelProps) {
  const { values } = filters
  const isCustom = values.preset === 'custom'

  async function pickCustomDateRange() {
    const period = await ask(CustomRangeDialog, { filters: values })
    filters.set({ preset: 'custom', ...period })
  }

  function choosePeriod(preset: AdminDatePreset | 'all' | null) {
    if (preset === 'custom') pickCustomDateRange()
    else if (preset && preset !== 'all') filters.set(filtersForPreset(preset, values))
  }

  return (
    <div>
      <AppExpander icon={FilterIcon} title="فلاتر التقارير الإدارية" open={useWide()}>
        <div className="grid grid-cols-1 gap-2">
          <p role="status" className="text-sm text-muted">
            {loading ? 'جاري تحميل القوائم...' : 'اختر «فترة مخصصة» لتحدد التاريخ بنفسك.'}
          </p>
          {listsFailed && (
            <AppNotice>
              <b className="block">تعذر تحميل بعض القوائم</b>
              البحث والفترة يعملان. حدّث الصفحة لتحميل القوائم.
            </AppNotice>
          )}
          <div className="grid grid-cols-1 items-start gap-3 @md:grid-cols-2 @3xl:grid-cols-4">
            <div className="grid grid-cols-1 gap-2">
              <AppDropdown<AdminDatePreset | 'all'>
                label="الفترة"
                choices={datePresets}
                value={isCustom || values.dateFrom ? values.preset : 'all'}
                heldLabel="كل الفترات"
                onChange={choosePeriod}
              />
              {isCustom && (
                <AppButton
                  small
                  outlined
                  icon={RangeIcon}
                  label={keepDatesWhole(periodLabel(values))}
                  onPress={pickCustomDateRange}
                />
              )}
            </div>
            <AppTextField label="بحث إداري" {...filters.field('query')} />
            <AppDropdown
              label="المدينة / المحافظة"
              choices={allOr(options.cities)}
              heldLabel={values.city}
              {...filters.field('city')}
            />
            <AppDropdown
              label="الحالة"
              choices={allOr(options.statuses)}
              heldLabel={values.status}
              {...filters.field('status')}
            />
          </div>
        </div>
      </AppExpander>
      <div className="mt-1 flex items-center gap-2">
        <div className="flex min-w-0 flex-1 flex-wrap gap-1.5">
          {activeFilterItems(values).map(({ label, value }) => (
            <AppCardStatus key={label} label={`${label}: ${keepDatesWhole(value)}`} tone="primary" />
          ))}
        </div>
        <AppButton small tone="ghost" icon={ClearIcon} label="مسح" onPress={() => filters.set(clearedFilters)} />
      </div>
      <p className="text-xs text-muted">{filterReachText(true)}</p>
    </div>
  )
}

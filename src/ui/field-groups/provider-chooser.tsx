import { useMemo } from 'react'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { allLevels, isWithin, type ProviderFilter, type ProviderLevel, type ProviderPlace } from './provider-filter'

const usualLabels = {
  governorate: ['المحافظة', 'كل المحافظات'],
  city: ['المدينة', 'كل المدن'],
  district: ['المديرية', 'كل المديريات'],
  branch: ['الفرع', 'كل الفروع'],
  provider: ['المتجر / الورشة', 'كل المزودين'],
} satisfies Record<ProviderLevel, [label: string, all: string]>

interface ProviderChooserProps {
  /** Only what occurs in these is offered. */
  places: readonly ProviderPlace[]
  value: ProviderFilter
  /** Gets the level that was chosen, and "ALL" for those after it. */
  onChange: (changes: ProviderFilter) => void
  /** Each narrows the choices of those after it. */
  levels?: readonly ProviderLevel[]
  labels?: { [Level in ProviderLevel]?: [label: string, all: string] }
}

/**
 * Narrows loaded records from the governorate down to the branch and its provider, for the grid of a form or sheet.
 *
 *     const filters = useFilters('admin-orders', { q: '', ...anyProvider })
 *     <ProviderChooser places={orders} value={filters.values} onChange={filters.set} />
 *     orders.filter(order => isWithin(order, filters.values))
 */
export function ProviderChooser({ places, value, onChange, levels = allLevels, labels }: ProviderChooserProps) {
  const choices = useMemo(
    () =>
      levels.map((level, index) =>
        choicesAt(
          level,
          places.filter(place => isWithin(place, value, levels.slice(0, index))),
        ),
      ),
    [places, value, levels],
  )
  return levels.map((level, index) => {
    const [label, all] = labels?.[level] ?? usualLabels[level]
    const below = Object.fromEntries(levels.slice(index + 1).map(lower => [lower, 'ALL']))
    return (
      <AppDropdown
        key={level}
        label={label}
        value={value[level] ?? 'ALL'}
        choices={[{ value: 'ALL', label: all }, ...(choices[index] ?? [])]}
        heldLabel={value[level]}
        onChange={chosen => onChange({ ...below, [level]: chosen ?? 'ALL' })}
      />
    )
  })
}

function choicesAt(level: ProviderLevel, places: readonly ProviderPlace[]) {
  const names = new Map<string, string>()
  for (const place of places) {
    const value = place[level]
    if (value?.trim()) names.set(value, (level === 'provider' && place.providerName) || value)
  }
  return Array.from(names, ([value, label]) => ({ value, label })).sort((a, b) => a.label.localeCompare(b.label, 'ar'))
}

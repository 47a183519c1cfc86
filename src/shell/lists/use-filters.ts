import { useMemo } from 'react'
import { create } from 'zustand'
import { type JsonMap, parsed, toMap } from '@/core/read/read'
import { fitting } from '@/core/storage/kept-shape'
import { authController } from '@/data/auth/auth-controller'
import { tabStorage } from '@/platform/browser-storage'
import { appLifecycle } from '@/platform/lifecycle'
import { same } from '@/ui/fields/use-fields'
import { sortAnew } from '@/ui/lists/refreshes'
import { useVisit } from '@/ui/lists/use-visit'

/** How a list is narrowed. The search text is always called `q`. */
export interface Filters<Values extends object> {
  values: Values
  defaults: Values
  set(changes: Partial<Values>): void
  /** Everything back to its default, the search text too. */
  clear(): void
  /** How many filters differ from their defaults, without the search text. */
  count: number
  /** A filter or a search text is in use: an empty list then means "nothing found", not "nothing yet". */
  active: boolean
  /** For `FilterChips`, `AppTabs`, `AppDropdown` or a text field; a choice taken back is the default. */
  field<Name extends keyof Values>(name: Name): { value: Values[Name]; onChange(value: Values[Name] | null): void }
}

const key = 'brintova.filters'
const useKept = create<JsonMap>(() => toMap(parsed(tabStorage.get(key))))
authController.onPersonChange(() => useKept.setState({}, true))
// A reload, or a phone that ends the app, leaves people where they were.
appLifecycle.onHidden(() => tabStorage.set(key, JSON.stringify(withoutOldVisits(useKept.getState()))))

/** Only visits are many, and have a space in their names. Somebody's branch was perhaps chosen weeks ago. */
export function withoutOldVisits(all: JsonMap): JsonMap {
  const isVisit = ([name]: [string, unknown]) => name.includes(' ')
  const kept = Object.entries(all)
  return Object.fromEntries([...kept.filter(one => !isVisit(one)), ...kept.filter(isVisit).slice(-50)])
}

/**
 * The search text and filters of one list. They are still there when the person comes back from a row. A new visit shows
 * the whole list, since a reminder, a figure or a notification may have led there, and has counted all of it.
 *
 *   const filters = useFilters('admin-users', { q: '', status: 'ALL' })
 */
export const useFilters = <Values extends object>(list: string, defaults: Values) =>
  useWorkplace(`${useVisit()} ${list}`, defaults)

/** What says where somebody works, such as their branch. It stays until they sign out. */
export function useWorkplace<Values extends object>(name: string, defaults: Values): Filters<Values> {
  const kept = useKept(all => all[name])
  const values = useMemo((): Values => ({ ...defaults, ...fitting(defaults, kept) }), [defaults, kept])
  return filtersOf(defaults, values, changes =>
    useKept.setState(all => ({ [name]: { ...toMap(all[name]), ...changes } })),
  )
}

export function filtersOf<Values extends object>(
  defaults: Values,
  values: Values,
  change: (changes: Partial<Values>) => void,
): Filters<Values> {
  const set = (changes: Partial<Values>) => {
    sortAnew()
    change(changes)
  }
  const inUse = (Object.keys(defaults) as (keyof Values)[]).filter(name => !same(values[name], defaults[name]))
  return {
    values,
    defaults,
    set,
    clear: () => set(defaults),
    count: inUse.filter(name => name !== 'q').length,
    active: inUse.length > 0,
    field: name => ({ value: values[name], onChange: value => set({ [name]: value ?? defaults[name] } as object) }),
  }
}

import type { QueryKey, UseQueryOptions } from '@tanstack/react-query'
import { UserFacingError } from '@/core/http/api-exception'
import type { LocationItem } from '@/data/locations/location-models'
import { areasQuery, citiesQuery, districtsQuery, governoratesQuery } from '@/data/locations/locations-queries'
import { usePageData } from '@/shell/page/use-page-data'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { type Place, type PlaceLevel, placeLevels, withPlace } from './place'

export { noPlace, type Place, type PlaceLevel } from './place'

const names = { state: 'المحافظة', city: 'المدينة', district: 'المديرية', area: 'المنطقة / الحي' }

interface PlaceChooserProps {
  value: Place
  onChange: (place: Place) => void
  levels?: readonly PlaceLevel[]
  /** These cannot be taken back once chosen. What is missing the form says itself, in `errors`. */
  required?: readonly PlaceLevel[]
  errors?: Partial<Record<PlaceLevel, string>>
  labels?: Partial<Record<PlaceLevel, string>>
  /** Stands before the reason when a level's list cannot be loaded. */
  failed?: Partial<Record<PlaceLevel, string>>
  /** What an optional level shows while nothing is chosen. */
  noneLabel?: string
  disabled?: boolean
  className?: string
}

/** From the governorate down to the quarter. Each list loads when the place above it is chosen. */
export function PlaceChooser({ levels = placeLevels, className, ...props }: PlaceChooserProps) {
  const shown = placeLevels.filter(level => levels.includes(level))
  return (
    <div className={cx('grid gap-4 sm:grid-cols-2', className)}>
      {shown.map((level, index) => (
        <LevelField key={level} level={level} above={shown[index - 1]} {...props} />
      ))}
    </div>
  )
}

function LevelField(props: PlaceChooserProps & { level: PlaceLevel; above?: PlaceLevel }) {
  const { level, above, value, onChange, required, errors, labels, disabled } = props
  const parentId = above ? value[`${above}Id`] : undefined
  const list = usePageData({ ...listOf(level, parentId), enabled: parentId !== null })
  const held = heldChoice(level, value, list.data)

  const choose = (id: number | null) => {
    const name = list.data?.find(item => item.id === id)?.name
    onChange(withPlace(value, level, id, name))
  }

  const hint = () => {
    if (above && parentId === null) return `اختر ${labels?.[above] ?? names[above]} أولًا`
    if (list.loading) return 'جاري التحميل...'
    if (list.data?.length === 0) return 'لا توجد خيارات'
    return required?.includes(level) ? undefined : props.noneLabel
  }

  return (
    <div className="min-w-0">
      <AppDropdown
        label={labels?.[level] ?? names[level]}
        value={value[`${level}Id`]}
        choices={[...held, ...(list.data ?? []).map(({ id, name }) => ({ value: id, label: name }))]}
        onChange={disabled || !list.data?.length ? undefined : choose}
        hint={hint()}
        clearable={!required?.includes(level)}
        error={errors?.[level]}
      />
      {list.error && !list.data && (
        <AppNotice
          live
          tone="warning"
          actionLabel="إعادة المحاولة"
          onAction={list.reload}
          busy={list.reloading}
          className="mt-2"
        >
          {(props.failed?.[level] ?? '') + UserFacingError.message(list.error)}
        </AppNotice>
      )}
    </div>
  )
}

/** Keyed by the place above, so that the answer for a place chosen before cannot stand under the present one. */
function listOf(level: PlaceLevel, parentId: number | null | undefined) {
  const id = parentId ?? 0
  const query = {
    state: governoratesQuery,
    city: () => citiesQuery(parentId ?? undefined),
    district: () => districtsQuery(id),
    area: () => areasQuery(id),
  }[level]()
  return query as unknown as UseQueryOptions<LocationItem[], Error, LocationItem[], QueryKey>
}

/** What was chosen earlier is shown while the list is missing, and when the list no longer has it. */
function heldChoice(level: PlaceLevel, place: Place, list?: LocationItem[]) {
  const id = place[`${level}Id`]
  if (id === null || list?.some(item => item.id === id)) return []
  const label = place[`${level}Name`] || (list ? 'الاختيار المحفوظ' : '')
  return label ? [{ value: id, label }] : []
}

import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useEffect } from 'react'
import type { LocationItem } from '@/data/locations/location-models'
import { areasQuery, citiesQuery, districtsQuery, governoratesQuery } from '@/data/locations/locations-queries'
import { PositionField } from '@/shell/map/position-field'
import { type Place, PlaceChooser, type PlaceLevel } from '@/shell/places/place-chooser'
import { AppNotice } from '@/ui/feedback/app-notice'
import { required } from '@/ui/fields/checks'
import type { Fields } from '@/ui/fields/use-fields'
import type { Site } from './store-form'

const requiredLevels = ['state', 'city', 'district'] as const

export const siteChecks = {
  place: (place: Place) => requiredLevels.some(level => place[`${level}Id`] === null) && 'هذا الحقل مطلوب',
  position: required('حدد موقع المتجر أو الفرع من الخريطة أولًا'),
}

const failed = 'تعذر تحميل المحافظات والمدن: '

const positionTexts = {
  title: 'لم يتم تحديد الموقع بعد',
  titleWhenSet: 'تم تحديد الموقع من الخريطة',
  hint: 'بعد تحديد الموقع يُكتب عنوانه تلقائيًا.',
  preview: 'معاينة الموقع',
}

/** A row may know a place by its name alone, or by its number alone: the official lists supply the other. */
function useMatchedPlace(stored: Place) {
  const place = { ...stored }
  function match(level: PlaceLevel, items: readonly LocationItem[] = []) {
    const id = stored[`${level}Id`]
    const name = stored[`${level}Name`]?.trim().toLowerCase()
    const item = items.find(one => (id === null ? one.name.trim().toLowerCase() === name : one.id === id))
    if (item) Object.assign(place, { [`${level}Id`]: item.id, [`${level}Name`]: item.name })
  }
  match('state', useQuery(governoratesQuery()).data)
  match('city', useQuery({ ...citiesQuery(place.stateId ?? 0), enabled: place.stateId !== null }).data)
  match('district', useQuery({ ...districtsQuery(place.cityId ?? 0), enabled: place.cityId !== null }).data)
  match('area', useQuery({ ...areasQuery(place.districtId ?? 0), enabled: place.districtId !== null }).data)
  return place
}

/** Says why a list above has nothing to choose, and leads to where its places are made. */
function MissingPlaces({ stateId, cityId }: Place) {
  const lists = [
    useQuery(governoratesQuery()).data,
    useQuery({ ...citiesQuery(stateId ?? 0), enabled: stateId !== null }).data,
    useQuery({ ...districtsQuery(cityId ?? 0), enabled: cityId !== null }).data,
  ]
  const empty = lists.findIndex(list => list?.length === 0)
  const missing = ['لا توجد محافظات بعد.', 'لا توجد مدن في هذه المحافظة.', 'لا توجد مديريات في هذه المدينة.'][empty]
  return (
    missing && (
      <AppNotice tone="warning" actionLabel="إدارة المواقع" actionHref="/admin/locations" className="col-span-full">
        {`${missing} أضفها أولًا، وسيبقى ما كتبته هنا.`}
      </AppNotice>
    )
  )
}

interface SiteFieldsProps {
  form: Pick<Fields<Site>, 'values' | 'set' | 'refill'>
  /** The place that the form began with. */
  stored: Place
  errors: { place?: string; position?: string }
  title: string
  subtitle: string
  /** Fields between the place and the map. */
  children?: ReactNode
}

export function SiteFields({ form, stored, errors, title, subtitle, children }: SiteFieldsProps) {
  const { place, position, address } = form.values
  const matched = useMatchedPlace(stored)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the place is compared by its content
  useEffect(() => form.refill({ place: matched }), [JSON.stringify(matched)])

  const missing = requiredLevels.filter(level => place[`${level}Id`] === null)
  return (
    <>
      <PlaceChooser
        value={place}
        onChange={chosen => form.set({ place: chosen })}
        required={requiredLevels}
        errors={Object.fromEntries(missing.map(level => [level, errors.place]))}
        labels={{ area: 'المنطقة / الحي اختياري' }}
        failed={{ state: failed, city: failed }}
        className="col-span-full"
      />
      <MissingPlaces {...place} />
      {children}
      <section aria-label={title} className="col-span-full">
        <h3 className="font-bold">{title}</h3>
        <p className="mb-2 text-sm text-muted">{subtitle}</p>
        <PositionField
          area="admin"
          texts={positionTexts}
          value={{ latitude: null, longitude: null, ...position, address }}
          error={errors.position}
          onChange={({ latitude, longitude, mapLink, ...picked }) =>
            form.set({ position: { latitude, longitude }, mapUrl: mapLink, address: picked.address || address })
          }
        />
      </section>
    </>
  )
}

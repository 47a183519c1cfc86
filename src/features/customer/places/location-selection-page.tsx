import { useEffect, useRef, useState } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { go } from '@/core/routes/go'
import { locationsRepository } from '@/data/locations/locations-repository'
import { marketplacePreferenceChanged } from '@/data/query/query-client'
import type { Coordinates } from '@/platform/position'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { noPlace, type Place, PlaceChooser } from '@/shell/places/place-chooser'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { Spinner } from '@/ui/feedback/spinner'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import MyLocationIcon from '~icons/material-symbols/my-location-outline-rounded'
import { detectPlace } from './detect-place'

const openMarket = () => go('/marketplace', { replace: true })

export function LocationSelectionPage() {
  const [place, setPlace] = useState<Place>(noPlace)
  /** Where the device was found, as long as the place is the one that was found with it. */
  const [point, setPoint] = useState<Coordinates>()
  const [message, setMessage] = useState('اضغط تحديد موقعي تلقائيًا أو اختر المدينة يدويًا.')
  const [detecting, setDetecting] = useState(false)
  const [cityMissing, setCityMissing] = useState(false)
  const attempt = useRef(0)

  const save = useAction(
    async ({ cityId, cityName = '', districtId, districtName }: Place & { cityId: number }, point?: Coordinates) => {
      await locationsRepository.saveLocation({ cityId, cityName, districtId, districtName, ...point })
      void marketplacePreferenceChanged()
    },
    { onDone: () => openMarket() },
  )

  // A late position must not take a person back to this choice.
  useEffect(
    () => () => {
      attempt.current += 1
    },
    [],
  )

  const chooseByHand = (chosen: Place) => {
    attempt.current += 1
    setDetecting(false)
    setCityMissing(false)
    setPlace(chosen)
    setPoint(undefined)
  }

  const detect = async () => {
    attempt.current += 1
    const own = attempt.current
    setDetecting(true)
    setMessage('جاري تحديد موقعك تلقائيًا...')
    const found = await detectPlace().catch((error: unknown) => UserFacingError.message(error))
    if (attempt.current !== own) return
    setDetecting(false)
    if (typeof found === 'string') return setMessage(found)
    const { city, district } = found
    const detected = {
      ...noPlace,
      cityId: city.id,
      cityName: city.name,
      districtId: district?.id ?? null,
      districtName: district?.name,
    }
    setPlace(detected)
    setPoint(found.point)
    setMessage(`تم تحديد موقعك: ${city.name}`)
    await save.run(detected, found.point)
  }

  const saveChosen = () => {
    const { cityId } = place
    if (cityId === null) setCityMissing(true)
    else save.run({ ...place, cityId }, point)
  }

  return (
    <AppScaffold title="اختيار الموقع">
      <div className="mx-auto grid max-w-4xl items-start gap-4 md:grid-cols-2">
        <AppCard className="grid gap-4">
          <div className="flex items-start gap-3">
            <AppIconContainer icon={detecting ? MyLocationIcon : PlaceIcon} />
            <div role="status">
              <h2 className="text-lg font-bold">
                {detecting ? 'نحدد موقعك الآن' : place.cityId === null ? 'حدد موقعك تلقائيًا' : 'تم تحديد موقعك'}
              </h2>
              <p className="text-muted">{message}</p>
            </div>
          </div>
          {detecting ? (
            <Spinner className="mx-auto size-8 text-primary" />
          ) : (
            <>
              <AppButton
                wide
                tone={place.cityId === null ? undefined : 'soft'}
                label="تحديد موقعي تلقائيًا"
                icon={MyLocationIcon}
                busy={save.busy}
                onPress={detect}
              />
              <AppButton wide outlined label="التصفح بدون تحديد موقع" onPress={openMarket} />
            </>
          )}
        </AppCard>

        <AppCard className="grid gap-4">
          <div>
            <h2 className="text-lg font-bold">اختيار الموقع يدويًا</h2>
            <p className="text-muted">اختر المدينة والمنطقة الأقرب لك لتحسين نتائج البحث.</p>
          </div>
          <PlaceChooser
            value={place}
            onChange={chooseByHand}
            levels={['city', 'district']}
            required={['city']}
            labels={{ district: 'المنطقة / الحي' }}
            errors={{ city: cityMissing ? 'يرجى اختيار المدينة' : undefined }}
            disabled={save.busy}
          />
          <AppButton
            wide
            tone={place.cityId === null ? 'soft' : undefined}
            label="حفظ ومتابعة"
            busy={save.busy}
            onPress={saveChosen}
          />
          <AppButton wide outlined label="تخطي والمتابعة للسوق" onPress={openMarket} />
        </AppCard>
      </div>
    </AppScaffold>
  )
}

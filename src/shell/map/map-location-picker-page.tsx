import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { mapLink } from '@/core/places/map-link'
import { tr } from '@/core/texts/texts'
import { PointAddress, type PointAddressState } from '@/data/locations/point-address'
import { isApproximateAddress, ownDescription } from '@/data/locations/reverse-geocoding'
import type { Coordinates } from '@/platform/position'
import { AppButton } from '@/ui/buttons/app-button'
import type { Asked } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { Spinner } from '@/ui/feedback/spinner'
import { AppTextField } from '@/ui/fields/app-text-field'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import { MapPicker, startOf } from './map-picker'
import type { PickedMapLocation, PickMapLocationOptions } from './pick-map-location'

/** The country's outermost points; whoever leaves this box has lost the way. */
const isInYemen = ({ latitude, longitude }: Coordinates) =>
  latitude > 11.9 && latitude < 19.1 && longitude > 41.7 && longitude < 54.8

/** Asks for a position together with its address. Without a line the person writes the address. */
export function MapLocationPickerPage(props: PickMapLocationOptions & Asked<PickedMapLocation>) {
  const { latitude, longitude, address = '', area, answer } = props
  const [start] = useState(() => startOf(latitude, longitude))
  const [look] = useState(() => new PointAddress())
  const found = useStore(look.store)
  const [typed, setTyped] = useState('')

  useEffect(() => {
    if (start.given && address.trim()) look.set(start.center, address.trim())
    else if (start.given) look.choose(start.center)
  }, [look, start, address])

  useEffect(() => {
    if (typed) return
    const retry = () => look.retry()
    addEventListener('online', retry)
    return () => removeEventListener('online', retry)
  }, [look, typed])

  const confirm = () => {
    if (found.step !== 'none' && !isInYemen(found.point)) {
      showSnack(tr('auth.map.location_outside_yemen'), { tone: 'danger' })
    } else if (found.step === 'found') {
      answer({ ...found.point, mapLink: mapLink(found.point), address: found.address, details: found.details })
    } else if (found.step === 'unknown' && typed.trim()) {
      const details = ownDescription(typed.trim(), found.point)
      answer({ ...found.point, mapLink: mapLink(found.point), address: typed.trim(), details })
    } else {
      showSnack('حدد نقطة على الخريطة وانتظر تجهيز وصف الموقع.')
    }
  }

  return (
    <MapPicker
      title={area === 'merchant' ? 'تحديد موقع المتجر على الخريطة' : tr('auth.map.pick_title')}
      start={start}
      onPick={point => look.choose(point)}
      onConfirm={confirm}
      onDismiss={() => answer()}
      confirmLabel={tr('auth.map.confirm_location')}
    >
      <div role="status">
        <Description found={found} />
      </div>
      {found.step === 'unknown' && (
        <div className="mt-3 flex items-end gap-3">
          <AppTextField
            label={tr('auth.address')}
            hint={tr('auth.map.address_hint')}
            value={typed}
            onChange={setTyped}
            className="flex-1"
          />
          <AppButton outlined label="إعادة المحاولة" onPress={() => look.retry()} />
        </div>
      )}
    </MapPicker>
  )
}

function Description({ found }: { found: PointAddressState }) {
  if (found.step === 'none') return <p className="text-muted">حدد نقطة على الخريطة وانتظر تجهيز وصف الموقع.</p>
  if (found.step === 'unknown') return <p>حُدد المكان على الخريطة، وتعذرت معرفة اسمه.</p>
  if (found.step === 'looking') {
    return (
      <p className="flex items-center gap-2 text-muted">
        <Spinner className="size-5" />
        جاري تحويل الموقع إلى عنوان...
      </p>
    )
  }
  return (
    <>
      <p className="flex items-start gap-2 font-bold">
        <PlaceIcon aria-hidden className="size-6 shrink-0 text-primary" />
        {found.address}
      </p>
      {isApproximateAddress(found.details) && (
        <p className="mt-1 text-sm text-muted">المكان على الخريطة دقيق، ووصف العنوان تقريبي. عدّل الوصف عند الحاجة.</p>
      )}
    </>
  )
}

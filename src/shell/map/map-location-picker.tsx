import { useState } from 'react'
import { tr } from '@/core/texts/texts'
import type { Asked } from '@/ui/dialogs/ask'
import { MapPicker, startOf } from './map-picker'
import type { MapLocationPoint } from './pick-map-location'

interface MapLocationPickerProps {
  latitude: number | null
  longitude: number | null
}

/** Asks for a bare position; what stands there its caller finds out. */
export function MapLocationPicker({ latitude, longitude, answer }: MapLocationPickerProps & Asked<MapLocationPoint>) {
  const [start] = useState(() => startOf(latitude, longitude))
  const [point, setPoint] = useState<MapLocationPoint>({ ...start.center, source: 'MAP' })
  return (
    <MapPicker
      title={tr('auth.map.pick_title')}
      start={start}
      startAtDevice={!start.given}
      onPick={(chosen, source) => setPoint({ ...chosen, source })}
      onConfirm={() => answer(point)}
      onDismiss={() => answer()}
      confirmLabel={tr('auth.map.confirm_location')}
    >
      <p className="text-muted">
        {tr('auth.map.selected_location')}:{' '}
        <bdi dir="ltr" className="text-ink">
          {point.latitude.toFixed(5)}, {point.longitude.toFixed(5)}
        </bdi>
      </p>
    </MapPicker>
  )
}

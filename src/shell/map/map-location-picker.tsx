import { useState } from 'react'
import { tr } from '@/core/texts/texts'
import type { Asked } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { MapPicker, startOf } from './map-picker'
import type { MapLocationPoint, PickMapPointOptions } from './pick-map-location'

/** Asks for a bare position; what stands there its caller finds out. */
export function MapLocationPicker(props: PickMapPointOptions & Asked<MapLocationPoint>) {
  const { near, startAtDevice, answer } = props
  const [start] = useState(() => {
    const start = startOf(props.point?.latitude, props.point?.longitude)
    // Where the map does not know the town, its person finds it from further up.
    return start.given
      ? start
      : { ...start, center: near ?? start.center, zoom: near || startAtDevice ? start.zoom : 7 }
  })
  const [point, setPoint] = useState<MapLocationPoint | null>(start.given ? { ...start.center, source: 'MAP' } : null)
  return (
    <MapPicker
      title={tr('auth.map.pick_title')}
      start={start}
      startAtDevice={startAtDevice && !start.given}
      onPick={(chosen, source) => setPoint({ ...chosen, source })}
      onConfirm={() => (point ? answer(point) : showSnack(notChosen))}
      onDismiss={() => answer()}
      confirmLabel={tr('auth.map.confirm_location')}
    >
      {point ? (
        <p className="text-muted">
          {tr('auth.map.selected_location')}:{' '}
          <bdi dir="ltr" className="text-ink">
            {point.latitude.toFixed(5)}, {point.longitude.toFixed(5)}
          </bdi>
        </p>
      ) : (
        <p className="text-muted">{notChosen}</p>
      )}
    </MapPicker>
  )
}

const notChosen = 'لم تحدد نقطة بعد. حرّك الخريطة أو اضغط على المكان.'

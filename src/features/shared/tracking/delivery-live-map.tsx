import { useEffect, useMemo, useRef, useState } from 'react'
import { type DeliveryLiveTrackingModel, pointOf } from '@/data/logistics/live-tracking'
import type { Coordinates } from '@/platform/position'
import { MapLine, MapMarker } from '@/shell/map/map-overlays'
import { TileMap, useOpenMap } from '@/shell/map/tile-map'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { useWidth } from '@/ui/lists/use-width'
import FocusIcon from '~icons/material-symbols/center-focus-strong-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PinIcon from '~icons/material-symbols/location-on-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { fitView } from './fit-view'

const height = 430
/** Room at the edges for the markers and their names. */
const margin = 70

// The map's pictures are light in the dark theme too.
const colors = { branch: '#343499', driver: '#358a3f', customer: '#dc2626', planned: '#929f90', remaining: '#047857' }

const known = (...points: (Coordinates | null)[]) => points.filter(point => point !== null)

function tripOf(tracking: DeliveryLiveTrackingModel) {
  const [branch, driver, customer] = [pointOf(tracking.origin), pointOf(tracking.driver), pointOf(tracking.destination)]
  return {
    branch,
    driver,
    customer,
    all: known(branch, driver, customer, ...tracking.path),
    planned: known(branch, customer),
    driven: tracking.path.length > 1 ? tracking.path : known(branch, driver),
    remaining: known(driver, customer),
  }
}

export function DeliveryLiveMap({ tracking, live }: { tracking: DeliveryLiveTrackingModel; live: boolean }) {
  const [box, width] = useWidth<HTMLDivElement>()
  return (
    <div ref={box} style={{ height }}>
      {width > 0 && <TripMap tracking={tracking} live={live} width={width} />}
    </div>
  )
}

function TripMap({ tracking, live, width }: { tracking: DeliveryLiveTrackingModel; live: boolean; width: number }) {
  const trip = useMemo(() => tripOf(tracking), [tracking])
  const view = fitView(trip.all, { width: Math.max(margin, width - 2 * margin), height: height - 2 * margin })
  const [firstView] = useState(view)
  const news = [tracking.lastLocationAt, tracking.origin.latitude, tracking.destination.latitude].join()
  return (
    <TileMap {...firstView} className="h-full rounded-card">
      <MapLine points={trip.planned} color={colors.planned} faint />
      <MapLine points={trip.driven} color={colors.driver} />
      <MapLine points={trip.remaining} color={colors.remaining} />
      <Marker at={trip.branch} icon={StoreIcon} color={colors.branch} label="الفرع" />
      <Marker at={trip.customer} icon={PinIcon} color={colors.customer} label="العميل" />
      <Marker
        at={trip.driver}
        icon={TruckIcon}
        color={colors.driver}
        label={tracking.driver.name || 'الموصل'}
        highlighted={live}
      />
      <Legend state={trip.driver && (live ? 'live' : 'last')} />
      <Follow view={view} news={news} hasPoints={trip.all.length > 0} />
    </TileMap>
  )
}

/** A new position brings the trip back to the middle, at the person's own zoom; the button fits the zoom too. */
function Follow({ view, news, hasPoints }: { view: ReturnType<typeof fitView>; news: string; hasPoints: boolean }) {
  const map = useOpenMap()
  const hasFitted = useRef(hasPoints)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a poll without news leaves the map where the person put it
  useEffect(() => {
    map?.show(view.center, hasFitted.current ? undefined : view.zoom)
    hasFitted.current ||= hasPoints
  }, [map, news])
  return (
    <div className="absolute end-3 bottom-8 rounded-full bg-surface text-primary-ink shadow-raised">
      <AppIconButton icon={FocusIcon} label="عرض الرحلة كاملة" onPress={() => map?.show(view.center, view.zoom)} />
    </div>
  )
}

interface MarkerProps {
  at: Coordinates | null
  icon: Icon
  color: string
  label: string
  highlighted?: boolean
}

function Marker({ at, icon: Icon, color, label, highlighted }: MarkerProps) {
  if (!at) return null
  return (
    <MapMarker at={at}>
      <div role="img" aria-label={label} className="grid translate-y-5 justify-items-center gap-1">
        <span className="max-w-32 truncate rounded-lg bg-surface px-2 text-xs font-bold text-ink shadow-raised">
          {label}
        </span>
        <span
          style={{ background: color, boxShadow: highlighted ? `0 0 16px 4px ${color}99` : `0 0 7px ${color}40` }}
          className="grid size-10 place-items-center rounded-full border-3 border-white text-white"
        >
          <Icon aria-hidden className="size-5" />
        </span>
      </div>
    </MapMarker>
  )
}

const legend = [
  ['الفرع', colors.branch],
  ['الموصل', colors.driver],
  ['العميل', colors.customer],
]

function Legend({ state }: { state: 'live' | 'last' | null }) {
  return (
    <ul className="absolute inset-x-16 bottom-8 mx-auto flex w-fit flex-wrap justify-center gap-x-2 rounded-field bg-surface px-2 py-0.5 text-xs shadow-raised">
      {legend.map(([label, color]) => (
        <li key={label} className="flex items-center gap-1">
          <span style={{ background: color }} className="size-2 rounded-full" />
          {label}
        </li>
      ))}
      {state && (
        <li className={cx('font-bold', state === 'live' ? 'text-success' : 'text-warning')}>
          {state === 'live' ? '● مباشر' : '● آخر موقع'}
        </li>
      )}
    </ul>
  )
}

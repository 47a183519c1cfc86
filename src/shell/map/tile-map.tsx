import { createContext, type ReactNode, useContext, useEffect, useRef, useState } from 'react'
import type { Coordinates } from '@/platform/position'
import { AppButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { Spinner } from '@/ui/feedback/spinner'
import AddIcon from '~icons/material-symbols/add-rounded'
import CloudOffIcon from '~icons/material-symbols/cloud-off-outline-rounded'
import PinIcon from '~icons/material-symbols/location-on-rounded'
import RemoveIcon from '~icons/material-symbols/remove-rounded'
import type { MissingTiles, openMap } from './leaflet-map'
import { tileSource } from './tile-source'

interface TileMapProps {
  center: Coordinates
  /** From 5, a country, to 20, a house. The person's own zoom holds until this changes or the map is sent elsewhere. */
  zoom: number
  /** Makes the middle of the map a choice: told after each tap and each finished movement. */
  onMove?: (center: Coordinates) => void
  /** False while the middle is only where the map has opened: its pin is faint then. */
  chosen?: boolean
  /** Said while no pictures of the map come. */
  missingText?: string
  /** Stands on the map, in its own place. */
  children?: ReactNode
  /** The map fills this box, which needs a height. */
  className?: string
}

type OpenMap = ReturnType<typeof openMap>

const OpenMapContext = createContext<OpenMap | undefined>(undefined)

/** For the children of `TileMap`: the map they stand on, once it is loaded. */
export const useOpenMap = () => useContext(OpenMapContext)

export function TileMap({ center, zoom, onMove, chosen = true, missingText, children, className }: TileMapProps) {
  const box = useRef<HTMLDivElement>(null)
  const latest = useRef({ center, zoom, onMove })
  const [map, setMap] = useState<OpenMap | 'failed'>()
  const [attempt, setAttempt] = useState(0)
  const [moved, setMoved] = useState(false)
  const [missing, setMissing] = useState<MissingTiles>(null)
  const { latitude, longitude } = center

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads the library anew
  useEffect(() => {
    let opened: OpenMap | undefined
    let gone = false
    const open = async () => {
      const { openMap } = await import('./leaflet-map')
      if (gone || !box.current) return
      opened = openMap(box.current, {
        ...latest.current,
        onMissing: setMissing,
        onMove: point => {
          setMoved(true)
          latest.current.onMove?.(point)
        },
      })
      setMap(opened)
    }
    open().catch(() => setMap('failed'))
    return () => {
      gone = true
      opened?.close()
    }
  }, [attempt])

  useEffect(() => {
    const newZoom = zoom === latest.current.zoom ? undefined : zoom
    latest.current = { center: { latitude, longitude }, zoom, onMove }
    if (map && map !== 'failed') map.show({ latitude, longitude }, newZoom)
  }, [map, latitude, longitude, zoom, onMove])

  if (map === 'failed') {
    return (
      <div className={cx('grid place-content-center justify-items-center gap-3 bg-sunken p-4', className)}>
        <p className="text-muted">تعذر تحميل الخريطة.</p>
        <AppButton
          outlined
          label="إعادة المحاولة"
          onPress={() => {
            setMap(undefined)
            setAttempt(attempt + 1)
          }}
        />
      </div>
    )
  }

  return (
    <section aria-label="الخريطة" className={cx('relative isolate overflow-hidden bg-sunken', className)}>
      <div
        ref={box}
        role="application"
        aria-label="حرّك الخريطة بالأسهم"
        className="peer absolute! inset-0 z-0 bg-sunken!"
      />
      {/* The pictures would cover the map's own focus ring. */}
      <div className="pointer-events-none absolute inset-0 peer-focus-visible:border-3 peer-focus-visible:border-primary" />
      {!map && <Spinner className="absolute inset-0 m-auto size-8 text-muted" />}
      {map && onMove && (
        // The pictures are light in the dark theme too, so the pin keeps its colour.
        <PinIcon
          aria-hidden
          className={cx(
            'pointer-events-none absolute inset-x-0 bottom-1/2 mx-auto size-14 translate-y-[8.33%] text-[#b42318] drop-shadow-lg',
            !chosen && 'opacity-40',
          )}
        />
      )}
      <div className="pointer-events-none absolute inset-x-3 top-3 flex flex-col items-center gap-2">
        {missing === 'absent' && (
          <AppNotice live tone="info" className="shadow-raised">
            لا تتوفر صور للخريطة في هذا المكان.
          </AppNotice>
        )}
        {missing === 'unreachable' && (
          <AppNotice live tone="warning" icon={CloudOffIcon} className="shadow-raised">
            {missingText ?? 'الخريطة غير متاحة دون اتصال.'}
          </AppNotice>
        )}
        {onMove && !moved && !missing && (
          <p className="rounded-field bg-surface px-3 py-2 text-sm font-bold shadow-raised">
            حرّك الخريطة أو اضغط لتحديد الموقع
          </p>
        )}
      </div>
      {map && (
        <div className="absolute start-3 bottom-8 grid divide-y divide-line overflow-hidden rounded-full bg-surface text-primary-ink shadow-raised">
          <ZoomButton label="تكبير الخريطة" icon={AddIcon} onPress={() => map.zoomBy(1)} />
          <ZoomButton label="تصغير الخريطة" icon={RemoveIcon} onPress={() => map.zoomBy(-1)} />
        </div>
      )}
      <bdi dir="ltr" className="absolute start-0 bottom-0 rounded-te-lg bg-surface/85 px-2 text-xs text-muted">
        {tileSource.attribution}
      </bdi>
      <OpenMapContext.Provider value={map}>{children}</OpenMapContext.Provider>
    </section>
  )
}

function ZoomButton({ icon: Icon, label, onPress }: { icon: typeof AddIcon; label: string; onPress: () => void }) {
  return (
    <button type="button" aria-label={label} onClick={onPress} className="grid size-12 place-items-center">
      <Icon aria-hidden className="size-6" />
    </button>
  )
}

import { type LatLng, Map as LeafletMap, TileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import type { Coordinates } from '@/platform/position'
import { tileSource } from './tile-source'

interface LeafletOptions {
  center: Coordinates
  zoom: number
  /** The person moved the map or tapped it: its centre is now here. Told once a movement has ended. */
  onMove: (center: Coordinates) => void
  /** True while pictures of the map are missing because none came. */
  onMissing: (missing: boolean) => void
}

const doubleTap = 250
const retryAfter = 5000

/** The library behind `TileMap`, which loads this file when a map is first shown. */
export function openMap(element: HTMLElement, { center, zoom, onMove, onMissing }: LeafletOptions) {
  const map = new LeafletMap(element, {
    minZoom: 5,
    maxZoom: 20,
    attributionControl: false,
    zoomControl: false,
    boxZoom: false,
    inertia: false,
    trackResize: false,
    worldCopyJump: true,
    // The chosen point stays in the middle, however the person zooms.
    scrollWheelZoom: 'center',
    doubleClickZoom: 'center',
    touchZoom: 'center',
  })

  let shown = pointOf(center)
  map.setView(shown, zoom)
  const choose = (point: LatLng) => {
    const center = coordinatesOf(point)
    shown = pointOf(center)
    onMove(center)
  }

  let dragging = false
  map.on('dragstart dragend', ({ type }) => {
    dragging = type === 'dragstart'
  })
  // Zooming and resizing shift the middle by a pixel or two. That is no choice, and is put right.
  let settling = false
  const settle = () => {
    settling = true
    map.invalidateSize({ pan: false })
    if (!dragging) map.setView(shown, map.getZoom(), { animate: false })
    settling = false
  }
  let shownZoom = zoom
  map.on('moveend', () => {
    if (settling) return
    if (map.getZoom() !== shownZoom && !dragging) {
      shownZoom = map.getZoom()
      return settle()
    }
    const now = map.getCenter()
    if (map.project(now).distanceTo(map.project(shown)) >= 2) choose(now)
  })

  let tap: ReturnType<typeof setTimeout>
  map.on('click', ({ latlng }) => {
    clearTimeout(tap)
    tap = setTimeout(() => {
      map.panTo(latlng)
      choose(latlng)
    }, doubleTap)
  })
  map.on('dblclick', () => clearTimeout(tap))

  const size = new ResizeObserver(settle)
  size.observe(element)

  const stopTiles = showTiles(map, onMissing)

  return {
    /** The map keeps the zoom that the person gave it, unless it is sent to another place or told another zoom. */
    show(center: Coordinates, zoom?: number) {
      if (dragging) return
      const { lat, lng } = pointOf(center)
      const elsewhere = Math.abs(lat - shown.lat) + Math.abs(lng - shown.lng) > 1e-6
      if (elsewhere) shown = { lat, lng }
      if (elsewhere || zoom !== undefined) map.setView(shown, zoom ?? map.getZoom())
    },
    zoomBy: (steps: number) => map.setZoom(map.getZoom() + steps),
    close() {
      clearTimeout(tap)
      size.disconnect()
      stopTiles()
      map.off()
      // A zoom that is under way ends by a timer of the library's own, which needs the map.
      setTimeout(() => map.remove(), 300)
    },
  }
}

const pointOf = ({ latitude, longitude }: Coordinates) => ({ lat: latitude, lng: longitude })

/** Within the world as the tiles have it, however far the map was pushed. */
function coordinatesOf(center: LatLng): Coordinates {
  const { lat, lng } = center.wrap()
  return { latitude: Math.max(-85.05112878, Math.min(85.05112878, lat)), longitude: lng }
}

/** Pictures that did not come are asked for again, by themselves, until they are there or out of sight. */
function showTiles(map: LeafletMap, onMissing: (missing: boolean) => void) {
  const missing = new Set<HTMLImageElement>()
  let timer: ReturnType<typeof setTimeout> | undefined
  const retry = () => {
    timer = undefined
    if (!navigator.onLine) return
    for (const image of missing) {
      const { src } = image
      image.src = src
    }
  }
  const tell = () => onMissing(missing.size > 0)
  new TileLayer(tileSource.url, { maxZoom: 20, maxNativeZoom: 19 })
    .on('tileerror', ({ tile }) => {
      missing.add(tile as HTMLImageElement)
      timer ??= setTimeout(retry, retryAfter)
      tell()
    })
    .on('tileload', ({ tile }) => missing.delete(tile as HTMLImageElement) && tell())
    .on('tileunload', ({ tile }) => missing.delete(tile as HTMLImageElement) && tell())
    .addTo(map)
  addEventListener('online', retry)
  return () => {
    clearTimeout(timer)
    removeEventListener('online', retry)
  }
}

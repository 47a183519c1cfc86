import { DivIcon, type LatLng, Map as LeafletMap, Marker, Polyline, type TileEvent, TileLayer } from 'leaflet'
import 'leaflet/dist/leaflet.css'
import type { Coordinates } from '@/platform/position'
import { doubleTap, noteTap } from './double-tap'
import { tileSource } from './tile-source'

interface LeafletOptions {
  center: Coordinates
  zoom: number
  /** The person moved the map or tapped it: its centre is now here. Told once a movement has ended. */
  onMove: (center: Coordinates) => void
  onMissing: (missing: MissingTiles) => void
}

/** Why pictures of the map are missing: none came, or the server has none of this place. */
export type MissingTiles = 'unreachable' | 'absent' | null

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
    noteTap()
    tap = setTimeout(() => {
      choose(latlng)
      // At once: a glide that the next zoom interrupts would end half-way, and be taken for the person's choice.
      map.panTo(shown, { animate: false })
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
    /** The element's corner stays on the point. Answers with the function that takes it off again. */
    addMarker(element: HTMLElement, at: Coordinates) {
      const icon = new DivIcon({ html: element, className: '', iconSize: [0, 0] })
      const marker = new Marker(pointOf(at), { icon, interactive: false, keyboard: false }).addTo(map)
      return () => void marker.remove()
    },
    addLine(points: readonly Coordinates[], style: { color: string; weight: number; opacity: number }) {
      const line = new Polyline(points.map(pointOf), { ...style, interactive: false }).addTo(map)
      return () => void line.remove()
    },
    close() {
      clearTimeout(tap)
      size.disconnect()
      stopTiles()
      map.off()
      // A zoom that is under way, or begins with the next frame, ends by a timer of the library's own. It needs the map.
      requestAnimationFrame(() => setTimeout(() => map.remove(), 300))
    },
  }
}

const pointOf = ({ latitude, longitude }: Coordinates) => ({ lat: latitude, lng: longitude })

/** Within the world as the tiles have it, however far the map was pushed. */
function coordinatesOf(center: LatLng): Coordinates {
  const { lat, lng } = center.wrap()
  return { latitude: Math.max(-85.05112878, Math.min(85.05112878, lat)), longitude: lng }
}

/** Pictures that did not come are asked for again until they are there or out of sight; refused ones are not. */
function showTiles(map: LeafletMap, onMissing: LeafletOptions['onMissing']) {
  const missing = new Map<HTMLImageElement, MissingTiles>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isClosed = false
  const retry = () => {
    timer = undefined
    if (!navigator.onLine) return
    for (const [image, reason] of missing) {
      const { src } = image
      if (reason === 'unreachable') image.src = src
    }
  }
  const tell = () => {
    const reasons = [...missing.values()]
    onMissing(reasons.includes('unreachable') ? 'unreachable' : (reasons[0] ?? null))
  }
  new TileLayer(tileSource.url, { maxZoom: 20, maxNativeZoom: 19 })
    .on('tileerror', async ({ tile }) => {
      const reason = await whyMissing(tile.src)
      if (isClosed || !tile.isConnected) return
      missing.set(tile, reason)
      if (reason === 'unreachable') timer ??= setTimeout(retry, retryAfter)
      tell()
    })
    .on('tileload tileunload', event => missing.delete((event as TileEvent).tile) && tell())
    .addTo(map)
  addEventListener('online', retry)
  return () => {
    isClosed = true
    clearTimeout(timer)
    removeEventListener('online', retry)
  }
}

/** An image does not tell its status. */
async function whyMissing(url: string): Promise<MissingTiles> {
  const reply = await fetch(url, { method: 'HEAD', signal: AbortSignal.timeout?.(4000) }).catch(() => null)
  return reply && [404, 410].includes(reply.status) ? 'absent' : 'unreachable'
}

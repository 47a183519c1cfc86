import {
  firstAmount,
  firstCode,
  firstMap,
  firstMaps,
  firstNumber,
  firstText,
  firstWhole,
  type JsonMap,
} from '@/core/read/read'
import { lookUp } from '@/core/texts/labels'
import { parseAppDateTime } from '@/core/time/time'
import type { Coordinates } from '@/platform/position'

const readPlace = (map: JsonMap) => ({
  latitude: firstNumber(map, 'latitude', 'lat'),
  longitude: firstNumber(map, 'longitude', 'lng', 'lon'),
})

/** The place as a point of the map, when it has both coordinates and they are on the earth. */
export const pointOf = ({ latitude, longitude }: ReturnType<typeof readPlace>): Coordinates | null =>
  latitude !== null && longitude !== null && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
    ? { latitude, longitude }
    : null

const readGeoPoint = (map: JsonMap) => ({
  label: firstText(map, 'label'),
  ...readPlace(map),
  source: firstText(map, 'source'),
  isSnapshotExact: map.isSnapshotExact !== false && map.is_snapshot_exact !== false,
})
export type DeliveryGeoPoint = ReturnType<typeof readGeoPoint>
export const DeliveryGeoPoint = { fromMap: readGeoPoint }

const readDriver = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  name: firstText(map, 'name'),
  phone: firstText(map, 'phone'),
  ...readPlace(map),
  accuracyMeters: firstNumber(map, 'accuracyMeters'),
  speedMps: firstNumber(map, 'speedMps'),
  headingDegrees: firstNumber(map, 'headingDegrees'),
  lastLocationAt: firstText(map, 'lastLocationAt'),
})
export type DeliveryDriverLocation = ReturnType<typeof readDriver>
export const DeliveryDriverLocation = { fromMap: readDriver }

export type DeliveryPathPoint = Coordinates
export const DeliveryPathPoint = { fromMap: (map: JsonMap) => pointOf(readPlace(map)) }

const readTracking = (map: JsonMap) => ({
  shipmentId: firstText(map, 'shipmentId'),
  shipmentNumber: firstText(map, 'shipmentNumber'),
  orderNumber: firstText(map, 'orderNumber'),
  organizationName: firstText(map, 'organizationName'),
  customerName: firstText(map, 'customerName'),
  phase: firstCode(map, 'phase'),
  fresh: map.fresh === true || map.is_fresh === true,
  staleAfterSeconds: firstWhole(map, 'staleAfterSeconds') ?? 90,
  /** The branch. */
  origin: DeliveryGeoPoint.fromMap(firstMap(map, 'origin')),
  destination: DeliveryGeoPoint.fromMap(firstMap(map, 'destination')),
  driver: DeliveryDriverLocation.fromMap(firstMap(map, 'driver')),
  routeDistanceMeters: firstNumber(map, 'routeDistanceMeters'),
  distanceFromOriginMeters: firstNumber(map, 'distanceFromOriginMeters'),
  remainingDistanceMeters: firstNumber(map, 'remainingDistanceMeters'),
  routeDistanceText: firstText(map, 'routeDistanceText'),
  distanceFromOriginText: firstText(map, 'distanceFromOriginText'),
  remainingDistanceText: firstText(map, 'remainingDistanceText'),
  progressPercent: firstAmount(map, 'progressPercent'),
  lastLocationAt: firstText(map, 'lastLocationAt'),
  path: firstMaps(map, 'path').flatMap(point => DeliveryPathPoint.fromMap(point) ?? []),
})

/** Where one delivery is at one moment. */
export type DeliveryLiveTrackingModel = ReturnType<typeof readTracking>
export const DeliveryLiveTrackingModel = { fromMap: readTracking }

/** By the clock, not by the server's flag: that stays true on a phone that has lost its line. */
export function isLive(tracking: { lastLocationAt: string; staleAfterSeconds?: number }, now: Date) {
  const time = parseAppDateTime(tracking.lastLocationAt)
  return time !== null && Math.abs(now.getTime() - time.getTime()) <= (tracking.staleAfterSeconds ?? 90) * 1000
}

/** The driver is on the way, to the branch or to the customer. */
export const isUnderWay = ({ phase }: { phase: string }) => phase.startsWith('TO_')

const phaseLabels: Record<string, string> = {
  TO_BRANCH: 'الموصل في طريقه إلى الفرع',
  TO_CUSTOMER: 'الموصل في طريقه إلى العميل',
  COMPLETED: 'تمت رحلة التوصيل',
}
export const phaseLabel = (phase: string) => lookUp(phaseLabels, phase) ?? 'التتبع غير نشط'

export function metersLabel(meters: number | null, missing = 'غير متاح') {
  if (meters === null || !Number.isFinite(meters)) return missing
  return meters < 1000 ? `${Math.round(meters)} متر` : `${(meters / 1000).toFixed(meters < 10_000 ? 1 : 0)} كم`
}

export const progressOf = ({ progressPercent }: { progressPercent: number }) =>
  Math.round(Math.min(100, Math.max(0, progressPercent)))

import { useEffect, useState } from 'react'
import { ApiException } from '@/core/http/api-exception'
import { toMaps } from '@/core/read/read'
import { fitting } from '@/core/storage/kept-shape'
import { personalDraft } from '@/data/auth/personal-draft'
import { shipmentsQuery } from '@/data/logistics/logistics-queries'
import { ShipmentModel } from '@/data/logistics/shipment'
import { isClosed } from '@/data/logistics/shipment-rules'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { driverLiveTrackingManager } from '../tracking/driver-tracking'

/** Phones close the app while the maps app is in front. Back in a dead spot, the driver still needs address and phone. */
const openDeliveries = personalDraft<{ shipments: ShipmentModel[] }>('driver-open-deliveries')

/** The model fills in what the release that kept them did not know. */
const keptDeliveries = () =>
  toMaps(openDeliveries.read().shipments).map(one => {
    const read = ShipmentModel.fromMap(one)
    return { ...read, ...fitting(read, one) }
  })

const isRefused = (error: Error | null) => error instanceof ApiException && error.statusCode === 403

/** A driver who is refused the list mostly lacks a record, and only the server's own words say what to do. */
const withReason = (error: Error | null) => (error && isRefused(error) ? new Error(error.message) : error)

/** The driver's shipments, read more often than on other pages. */
export function useDriverShipments() {
  const list = usePageData(shipmentsQuery('driver'), { every: 30_000, on: anyEvent })
  const { data } = list
  // A list from earlier may name a delivery that has ended since.
  const isCurrent = !list.reloading && !list.error

  useEffect(() => {
    if (!data || !isCurrent) return
    openDeliveries.keep({ shipments: data.filter(({ status }) => !isClosed(status)) })
    // Not left to the session, whose file may still be on its way over a bad line.
    void driverLiveTrackingManager.syncActiveShipment(data)
  }, [data, isCurrent])

  const [kept] = useState(keptDeliveries)
  return {
    ...list,
    error: withReason(list.error),
    data: data ?? (kept.length && !isRefused(list.error) ? kept : undefined),
    isComplete: data !== undefined,
  }
}

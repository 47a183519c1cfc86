import { useEffect, useState } from 'react'
import { personalDraft } from '@/data/auth/personal-draft'
import { shipmentsQuery } from '@/data/logistics/logistics-queries'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { isClosed } from '@/data/logistics/shipment-rules'
import { usePageData } from '@/shell/page/use-page-data'
import { driverLiveTrackingManager } from '../tracking/use-driver-tracking'

/** Phones close the app while the maps app is in front. Back in a dead spot, the driver still needs address and phone. */
const openDeliveries = personalDraft<{ shipments: ShipmentModel[] }>('driver-open-deliveries')

/** The driver's shipments. Every list that comes from the server decides anew whose position is sent. */
export function useDriverShipments() {
  const list = usePageData(shipmentsQuery('driver'), { every: 30_000, onResume: true, on: ['notification.'] })
  const { data } = list
  // A list from earlier may name a delivery that has ended since.
  const isCurrent = !list.reloading && !list.error

  useEffect(() => {
    if (!data || !isCurrent) return
    openDeliveries.keep({ shipments: data.filter(({ status }) => !isClosed(status)) })
    void driverLiveTrackingManager.syncActiveShipment(data)
  }, [data, isCurrent])

  const [kept] = useState(() => openDeliveries.read().shipments)
  return { ...list, data: data ?? (kept?.length ? kept : undefined), isComplete: data !== undefined }
}

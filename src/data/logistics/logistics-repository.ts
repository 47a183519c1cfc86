import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import type { Coordinates } from '@/platform/position'
import { DeliveryLiveTrackingModel } from './live-tracking'
import { ownNotes, ShipmentModel } from './shipment'
import { deliveryStatusLabel } from './shipment-rules'

interface DriverLocation extends Coordinates {
  shipmentId: string
  accuracyMeters?: number | null
  speedMps?: number | null
  headingDegrees?: number | null
}

interface Step {
  /** Where the shipment stands now, as its mover may read it: it tells what became of a step whose answer was lost. */
  readStatus?: () => Promise<string | undefined>
  /** The status that the person saw: where it is neither that nor the wanted one, somebody else has moved it. */
  before?: string
  /** They may have seen it long ago, so it is looked at before the first try too. */
  isOutdated?: boolean
  note?: string
}

/** A device says "unknown" with a negative number, or with none. */
const known = (value?: number | null) => (value != null && Number.isFinite(value) && value >= 0 ? value : undefined)

/** Shipments as drivers, customers and the administration see and move them, and where they are. */
export class LogisticsRepository {
  constructor(private readonly api: ApiClient) {}

  getMyShipments = () => this.shipments(ApiEndpoints.myShipments)
  getAdminShipments = () => this.shipments(ApiEndpoints.adminShipments)
  getDriverShipments = () => this.shipments(ApiEndpoints.driverShipments)
  getShippingCompanies = () => this.rows(ApiEndpoints.shippingCompanies)
  getDrivers = () => this.rows(ApiEndpoints.deliveryDrivers)

  /** The one step of a shipment, whoever takes it: its driver, its store or the administration. */
  async updateShipmentStatus(shipmentId: string, wanted: string, step: Step = {}) {
    const { readStatus, before, isOutdated, note = ownNotes.status } = step
    const status = wanted.trim().toUpperCase()
    if (!status) return
    const data = { status, ...filled({ note }) }
    const isTaken = async () => {
      const now = await readStatus?.()
      if (before && now && now !== status && now !== before)
        throw new MovedOn(`غيّر شخص آخر حالة الشحنة إلى «${deliveryStatusLabel(now)}».`)
      return now === status
    }
    if (isOutdated && (await isTaken())) return
    try {
      await writeOrConfirm(() => this.api.patch(ApiEndpoints.shipmentStatus(shipmentId), { data }), isTaken)
    } catch (error) {
      // "From X to X": an earlier try went through, or somebody else took the same step. A reason that was typed is not kept.
      if (step.note?.trim()) throw error
      const refusal = error instanceof ApiException && error.statusCode === 400 ? error.message.toUpperCase() : ''
      if (!refusal.includes(`من ${status}`) || !refusal.includes(`إلى ${status}`)) throw error
    }
  }

  async acceptDriverShipment(shipmentId: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.shipmentDriverAccept(shipmentId), { data: { note: ownNotes.accepted } }),
      async () => (await this.getDriverShipments()).some(one => String(one.id) === shipmentId && one.isAccepted),
    )
  }

  async updateDriverLocation({ shipmentId, latitude, longitude, ...motion }: DriverLocation) {
    const data = {
      latitude,
      longitude,
      accuracyMeters: known(motion.accuracyMeters),
      speedMps: known(motion.speedMps),
      headingDegrees: known(motion.headingDegrees),
      source: 'GPS',
    }
    // Sent by a timer, not by a press: it must not count as part of one, nor make pages reload.
    const reply = await this.api.post(ApiEndpoints.driverShipmentLocation(shipmentId), { data, onlyAsks: true })
    return DeliveryLiveTrackingModel.fromMap(dataOf(reply))
  }

  async getShipmentLiveTracking(shipmentId: string) {
    return DeliveryLiveTrackingModel.fromMap(dataOf(await this.api.get(ApiEndpoints.shipmentLiveTracking(shipmentId))))
  }

  async getAdminLiveTracking() {
    return (await this.rows(ApiEndpoints.adminLiveTracking)).map(DeliveryLiveTrackingModel.fromMap)
  }

  private async rows(path: string) {
    return rowsOf(await this.api.get(path), 'data', 'items', 'rows', 'shipments')
  }

  private async shipments(path: string) {
    return (await this.rows(path)).map(ShipmentModel.fromMap)
  }
}

export const logisticsRepository = new LogisticsRepository(apiClient)

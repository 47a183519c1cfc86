import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { LogisticsRepository } from '@/data/logistics/logistics-repository'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'
import type { MerchantOrderModel } from '../orders/merchant-order'
import { MerchantDeliveryDriver, withBranch } from './delivery-driver'
import { MerchantShipment, MerchantShipmentsResponse } from './merchant-shipment'
import { findMerchantShipmentForOrder } from './shipment-for-order'
import { normalizeShipmentStatus } from './shipment-status'

export interface ShipmentFilters {
  status?: string
  query?: string
  deliveryMethod?: string
}

interface Carriage {
  shippingCompanyId?: string
  trackingNumber?: string
}

interface NewCarriage extends Carriage {
  deliveryMethodId?: string
  driverName?: string
}

export class MerchantShipmentsRepository extends MerchantMarketRepository {
  async getMerchantShipments({ status = '', query = '', deliveryMethod = '' }: ShipmentFilters = {}) {
    const chosen = (code: string) => (code === 'ALL' ? '' : code)
    const queryParameters = filled({ status: chosen(status), q: query, deliveryMethod: chosen(deliveryMethod) })
    const reply = await this.api.get(ApiEndpoints.merchantShipments, { queryParameters })
    const { data } = toMap(reply.data)
    return MerchantShipmentsResponse.fromMap(isMap(data) ? data : { shipments: listOf(reply) })
  }

  async getMerchantShipmentDetail(shipmentId: string) {
    const { data } = toMap((await this.api.get(ApiEndpoints.merchantShipmentDetail(shipmentId))).data)
    if (!isMap(data)) throw new Error('تعذر تحميل تفاصيل الشحنة')
    return MerchantShipment.fromMap(data)
  }

  /** By the driver's name the shipment is known again when the answer was lost. */
  async createMerchantShipment(
    orderId: string,
    driverId = '',
    deliveryFee: number | null = null,
    { deliveryMethodId, shippingCompanyId, trackingNumber, driverName = '' }: NewCarriage = {},
  ) {
    const data = {
      ...identifiers({ deliveryMethodId, driverId, shippingCompanyId }),
      ...filled({ trackingNumber }),
      ...(deliveryFee !== null && { deliveryFee }),
    }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.orderShipment(orderId), { data }),
      async () => {
        const shipment = await this.openShipment({ id: orderId, orderNumber: '' })
        return shipment && (!driverName || shipment.driverName === driverName)
      },
    )
  }

  private async openShipment(order: Pick<MerchantOrderModel, 'id' | 'orderNumber'>) {
    const shipment = findMerchantShipmentForOrder((await this.getMerchantShipments()).shipments, order)
    return shipment?.isFinal ? undefined : shipment
  }

  async assignMerchantShipment(
    shipmentId: string,
    driverId = '',
    { shippingCompanyId, trackingNumber }: Carriage = {},
  ) {
    const data = { ...identifiers({ driverId, shippingCompanyId }), ...filled({ trackingNumber }) }
    await this.api.patch(ApiEndpoints.merchantShipmentAssign(shipmentId), { data })
  }

  /** Looks the shipment up first, so that a second try assigns the one that the first has created. */
  async assignMerchantOrderToDriver(order: MerchantOrderModel, driver: MerchantDeliveryDriver) {
    this.api.forgetReads()
    const shipment = await this.openShipment(order)
    if (shipment) await this.assignMerchantShipment(shipment.id, driver.id)
    else await this.createMerchantShipment(order.id, driver.id, order.deliveryFee, { driverName: driver.fullName })
    return { driverName: driver.fullName }
  }

  async updateMerchantShipmentStatus(shipmentId: string, status: string, note = '') {
    const readStatus = async () => normalizeShipmentStatus((await this.getMerchantShipmentDetail(shipmentId)).status)
    await new LogisticsRepository(this.api).updateShipmentStatus(shipmentId, status, { readStatus, note })
  }

  async rescheduleMerchantShipment(shipmentId: string, scheduledAt: string, note = '') {
    const data = { scheduledAt, ...filled({ note }) }
    await this.api.patch(ApiEndpoints.merchantShipmentReschedule(shipmentId), { data })
  }

  /** A bound that is undefined is left out; null removes it. */
  async updateMerchantDeliveryFeePolicy(
    ratePerMeter: number,
    minFee?: number | null,
    maxFee?: number | null,
    label = '',
  ) {
    const data = { ratePerMeter, minFee, maxFee, ...filled({ label }) }
    await this.api.patch(ApiEndpoints.merchantDeliveryFeePolicy, { data })
  }

  /** The active ones, busy or not. */
  async getMerchantDeliveryDrivers() {
    const drivers = listOf(await this.api.get(ApiEndpoints.deliveryDrivers))
    const branches = await this.api.get(ApiEndpoints.merchantBranches).then(listOf, () => [])
    return drivers
      .map(driver => MerchantDeliveryDriver.fromMap(withBranch(driver, branches)))
      .filter(driver => driver.id && driver.isActive)
  }

  async createMerchantDriver(fullName: string, phone = '', vehicleType = '', vehiclePlate = '') {
    const known = filled({ phone, vehicleType, vehiclePlate })
    const data = { fullName: fullName.trim(), ...known, driverType: 'INTERNAL', isAvailable: true }
    await createNew(
      () => this.api.post(ApiEndpoints.deliveryDrivers, { data }),
      async () => (await this.getMerchantShipments()).drivers.filter(one => one.title === data.fullName),
    )
  }
}

export const merchantShipmentsRepository = new MerchantShipmentsRepository(apiClient)

type Texts = Record<string, string | undefined>

/** The server wants whole identifiers as numbers; one too long for a number would name another record. */
const identifiers = (ids: Texts) =>
  Object.fromEntries(
    Object.entries(filled(ids)).map(([key, id]) => [key, Number.isSafeInteger(toWhole(id)) ? Number(id) : id]),
  )

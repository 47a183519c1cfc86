import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled } from '@/core/http/body'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changedFields, hasTaken, tellsNote, wholeRecord } from '@/data/edits'
import { LogisticsRepository } from '@/data/logistics/logistics-repository'
import { listOf, MerchantMarketRepository } from '../merchant-market-repository'
import type { MerchantOrderModel } from '../orders/merchant-order'
import { MerchantDeliveryDriver, withBranch } from './delivery-driver'
import { MerchantShipment, MerchantShipmentsResponse } from './merchant-shipment'
import { findMerchantShipmentForOrder } from './shipment-for-order'
import { normalizeShipmentStatus, shipmentStatusLabel } from './shipment-status'

export interface ShipmentFilters {
  status?: string
  query?: string
  deliveryMethod?: string
}

interface Carriage {
  shippingCompanyId?: string
  trackingNumber?: string
  /** The name of the chosen driver or company, by which a shipment tells who has it. */
  carrier?: string
}

interface Fees {
  ratePerMeter: number
  minFee?: number | null
  maxFee?: number | null
}

const carrierOf = ({ driverName, shippingCompanyName }: MerchantShipment) => driverName || shippingCompanyName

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

  async createMerchantShipment(
    orderId: string,
    driverId = '',
    deliveryFee: number | null = null,
    { deliveryMethodId, shippingCompanyId, trackingNumber, carrier }: Carriage & { deliveryMethodId?: string } = {},
  ) {
    const data = {
      ...identifiers({ deliveryMethodId, driverId, shippingCompanyId }),
      ...filled({ trackingNumber }),
      ...(deliveryFee !== null && { deliveryFee }),
    }
    await createNew(
      () => this.api.post(ApiEndpoints.orderShipment(orderId), { data }),
      async () => {
        const shipment = await this.openShipment({ id: orderId, orderNumber: '' })
        if (!shipment) return []
        const held = {
          carrier: carrierOf(shipment),
          trackingNumber: shipment.trackingNumber,
          fee: shipment.deliveryFee,
        }
        const wanted = { ...filled({ carrier, trackingNumber }), ...(deliveryFee !== null && { fee: deliveryFee }) }
        return Object.keys(changedFields(held, wanted)).length ? [] : [shipment]
      },
    )
  }

  private async openShipment(order: Pick<MerchantOrderModel, 'id' | 'orderNumber'>) {
    const shipment = findMerchantShipmentForOrder((await this.getMerchantShipments()).shipments, order)
    return shipment?.isFinal ? undefined : shipment
  }

  /** `before` is the shipment that the person saw. */
  async assignMerchantShipment(
    id: string,
    driverId = '',
    { shippingCompanyId, trackingNumber, carrier }: Carriage = {},
    before?: MerchantShipment,
  ) {
    const data = { ...identifiers({ driverId, shippingCompanyId }), ...filled({ trackingNumber }) }
    const held = (one: MerchantShipment) => ({ carrier: carrierOf(one), trackingNumber: one.trackingNumber })
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantShipmentAssign(id), { data }),
      async () =>
        hasTaken(
          held(await this.getMerchantShipmentDetail(id)),
          filled({ carrier, trackingNumber }),
          before && held(before),
          'أسند شخص آخر هذه الشحنة أثناء الحفظ. راجعها قبل أن تغيّرها.',
        ),
    )
  }

  /** Looks the shipment up first: the order may have got one meanwhile. */
  async assignMerchantOrderToDriver(order: MerchantOrderModel, { id, fullName }: MerchantDeliveryDriver) {
    this.api.forgetReads()
    const shipment = await this.openShipment(order)
    if (shipment) await this.assignMerchantShipment(shipment.id, id, { carrier: fullName }, shipment)
    else await this.createMerchantShipment(order.id, id, order.deliveryFee, { carrier: fullName })
    return { driverName: fullName }
  }

  /** `before` is the status that the person saw. */
  async updateMerchantShipmentStatus(id: string, status: string, note = '', before = '') {
    const readStatus = async () => {
      const now = await this.getMerchantShipmentDetail(id)
      const stands = normalizeShipmentStatus(now.status)
      if (stands === status && !tellsNote(now.tracking, note))
        throw new MovedOn(`غيّر شخص آخر حالة الشحنة إلى «${shipmentStatusLabel(status)}».`)
      return stands
    }
    const step = { readStatus, before: before && normalizeShipmentStatus(before), note }
    await new LogisticsRepository(this.api).updateShipmentStatus(id, status, step)
  }

  /** The shipment does not tell its day, but every new one is an event: more than `before`, as the person saw it. */
  async rescheduleMerchantShipment(id: string, scheduledAt: string, note = '', before?: MerchantShipment) {
    const shipment = before ?? (await this.getMerchantShipmentDetail(id))
    const data = { scheduledAt, ...filled({ note }) }
    const daysOf = ({ tracking }: MerchantShipment) => tracking.filter(one => one.status === 'RESCHEDULED')
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantShipmentReschedule(id), { data }),
      async () => {
        const now = await this.getMerchantShipmentDetail(id)
        if (daysOf(now).length > daysOf(shipment).length && daysOf(now).at(-1)?.note === note.trim()) return true
        if (now.status === shipment.status) return false
        throw new MovedOn(`غيّر شخص آخر حالة الشحنة إلى «${shipmentStatusLabel(now.status)}».`)
      },
    )
  }

  /**
   * A bound that is undefined is left out; null removes it. Of an edit only the fees in `changed` are the person's: the
   * others go back as they are held.
   */
  async updateMerchantDeliveryFeePolicy(
    ratePerMeter: number,
    minFee?: number | null,
    maxFee?: number | null,
    label = '',
    changed?: readonly (keyof Fees)[],
  ) {
    const fees: Fees = { ratePerMeter, minFee, maxFee }
    const toBody = (all: Fees) => ({
      ratePerMeter: all.ratePerMeter,
      minFee: all.minFee,
      maxFee: all.maxFee,
      ...filled({ label }),
    })
    const read = async (): Promise<Fees> => (await this.getMerchantShipments()).feePolicy
    const data = changed ? wholeRecord(read, fees, changed, { toBody }) : toBody(fees)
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

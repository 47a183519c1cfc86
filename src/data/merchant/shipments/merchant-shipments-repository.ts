import { apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled, nothingLeft } from '@/core/http/body'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { isMap, toMap, toWhole } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken, tellsNote, wholeRecord } from '@/data/edits'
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
  driverId?: string
  shippingCompanyId?: string
  trackingNumber?: string
  /** The name of the chosen driver or company, by which a shipment tells who has it. */
  carrier?: string
}

interface NewShipment extends Carriage {
  deliveryMethodId?: string
  deliveryFee?: number | null
}

interface NewDay {
  scheduledAt: string
  note: string
}

interface NewDriver {
  fullName: string
  phone?: string
  vehicleType?: string
  vehiclePlate?: string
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
    const shipment = MerchantShipment.fromMap(toMap(data))
    if (!shipment.id) throw new Error('تعذر تحميل تفاصيل الشحنة')
    return shipment
  }

  async createMerchantShipment(orderId: string, shipment: NewShipment = {}) {
    const { deliveryMethodId, driverId, shippingCompanyId, trackingNumber, deliveryFee, carrier, ...rest } = shipment
    const data = {
      ...nothingLeft(rest),
      ...identifiers({ deliveryMethodId, driverId, shippingCompanyId }),
      ...filled({ trackingNumber, deliveryFee }),
    }
    await createNew(
      () => this.api.post(ApiEndpoints.orderShipment(orderId), { data }),
      async () => (await this.getMerchantShipments()).shipments.filter(one => one.orderId === orderId),
      one => hasTaken({ ...one, carrier: carrierOf(one) }, filled({ carrier, trackingNumber, deliveryFee })),
      one => [`شحنة ${one.trackingNumber || one.id}`, carrierOf(one)].filter(Boolean).join(' - '),
    )
  }

  private async openShipment(order: Pick<MerchantOrderModel, 'id' | 'orderNumber'>) {
    const shipment = findMerchantShipmentForOrder((await this.getMerchantShipments()).shipments, order)
    return shipment?.isFinal ? undefined : shipment
  }

  /** `before` is the shipment that the person saw. */
  async assignMerchantShipment(id: string, carriage: Carriage, before?: MerchantShipment) {
    const { driverId, shippingCompanyId, trackingNumber, carrier, ...rest } = carriage
    const data = {
      ...nothingLeft(rest),
      ...identifiers({ driverId, shippingCompanyId }),
      ...filled({ trackingNumber }),
    }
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
    const carriage = { driverId: id, carrier: fullName }
    if (shipment) await this.assignMerchantShipment(shipment.id, carriage, shipment)
    else await this.createMerchantShipment(order.id, { ...carriage, deliveryFee: order.deliveryFee })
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

  /** Not every server tells a shipment's day, but each new one is an event: more than `before`, as the person saw it. */
  async rescheduleMerchantShipment(id: string, { scheduledAt, note, ...rest }: NewDay, before?: MerchantShipment) {
    const shipment = before ?? (await this.getMerchantShipmentDetail(id))
    const data = { ...nothingLeft(rest), scheduledAt, ...filled({ note }) }
    const daysOf = ({ tracking }: MerchantShipment) => tracking.filter(one => one.status === 'RESCHEDULED')
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.merchantShipmentReschedule(id), { data }),
      async () => {
        const now = await this.getMerchantShipmentDetail(id)
        const newDays = daysOf(now).slice(daysOf(shipment).length)
        if (newDays.some(one => one.note === note.trim())) return true
        if (newDays.length) throw new MovedOn('غيّر شخص آخر موعد التسليم أثناء الحفظ. راجعه قبل أن تغيّره.')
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
    const drivers = await this.driverRows()
    const branches = await this.api.get(ApiEndpoints.merchantBranches).then(listOf, () => [])
    return drivers
      .map(driver => MerchantDeliveryDriver.fromMap(withBranch(driver, branches)))
      .filter(driver => driver.id && driver.isActive)
  }

  async createMerchantDriver({ fullName, phone, vehicleType, vehiclePlate, ...rest }: NewDriver) {
    const known = { fullName: fullName.trim(), ...filled({ phone, vehicleType, vehiclePlate }) }
    const data = { ...nothingLeft(rest), ...known, driverType: 'INTERNAL', isAvailable: true }
    await createNew(
      () => this.api.post(ApiEndpoints.deliveryDrivers, { data }),
      async () => (await this.driverRows()).map(MerchantDeliveryDriver.fromMap),
      one => hasTaken({ ...one, phone: isSamePhone(one.phone, phone) ? phone?.trim() : one.phone }, known),
      one => [one.fullName, one.phone].filter(Boolean).join(' '),
    )
  }

  private async driverRows() {
    return listOf(await this.api.get(ApiEndpoints.deliveryDrivers))
  }
}

export const merchantShipmentsRepository = new MerchantShipmentsRepository(apiClient)

type Texts = Record<string, string | undefined>

/** The server wants whole identifiers as numbers; one too long for a number would name another record. */
const identifiers = (ids: Texts) =>
  Object.fromEntries(
    Object.entries(filled(ids)).map(([key, id]) => [key, Number.isSafeInteger(toWhole(id)) ? Number(id) : id]),
  )

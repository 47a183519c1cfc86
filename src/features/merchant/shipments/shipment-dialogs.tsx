import { useQuery } from '@tanstack/react-query'
import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'
import { personalDraft } from '@/data/auth/personal-draft'
import { newDayNote } from '@/data/logistics/delivery-day'
import type {
  MerchantShipment,
  MerchantShipmentLookup,
  MerchantShipmentsResponse,
} from '@/data/merchant/shipments/merchant-shipment'
import { changeShipmentsDesk, merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { merchantShipmentsRepository as repository } from '@/data/merchant/shipments/merchant-shipments-repository'
import { shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { sendingButton, UnpaidNotice, useUnpaid } from '../orders/unpaid'

type OfDesk = { desk: MerchantShipmentsResponse }
type OfShipment = { shipment: MerchantShipment }

/** The orders and drivers as they are now: a driver who was just added may still be on the way when a dialog opens. */
const useNewest = (opened: MerchantShipmentsResponse) =>
  useQuery({ ...merchantShipmentsQuery(), placeholderData: opened }).data ?? opened

const lookupChoices = (lookups: MerchantShipmentLookup[]) =>
  lookups.map(({ id, title, subtitle }) => ({ value: id, label: subtitle ? `${title} - ${subtitle}` : title }))

/** A driver goes before a company. */
const carrierIn = (desk: MerchantShipmentsResponse, chosen: { driverId: string; shippingCompanyId: string }) =>
  (chosen.driverId
    ? desk.drivers.find(one => one.id === chosen.driverId)
    : desk.shippingCompanies.find(one => one.id === chosen.shippingCompanyId)
  )?.title

export function CreateShipmentDialog({ desk: opened, answer }: OfDesk & Asked<true>) {
  const desk = useNewest(opened)
  const form = useFields(
    { orderId: '', deliveryMethodId: '', driverId: '', shippingCompanyId: '', trackingNumber: '', fee: '' },
    { fee: optional(number({ min: 0, message: 'أدخل قيمة صحيحة' })) },
    { draft: personalDraft('brintova.new-shipment') },
  )
  const payment = useUnpaid(form.values.orderId)
  return (
    <FormDialog
      wide
      title="إنشاء شحنة جديدة"
      form={form}
      disabled={!form.values.orderId || !payment.isKnown}
      send={({ orderId, deliveryMethodId, driverId, shippingCompanyId, trackingNumber, fee, ...rest }) =>
        repository.createMerchantShipment(orderId, {
          ...nothingLeft(rest),
          deliveryMethodId,
          driverId,
          shippingCompanyId,
          trackingNumber,
          deliveryFee: parseTypedNumber(fee),
          carrier: carrierIn(desk, { driverId, shippingCompanyId }),
        })
      }
      {...sendingButton(payment.warning, 'إنشاء')}
      done="تم إنشاء الشحنة"
      lookIn="قائمة الشحنات"
      answer={answer}
    >
      <AppDropdown
        label="الطلب الجاهز للشحن"
        choices={lookupChoices(desk.ordersReadyForShipment)}
        help={desk.ordersReadyForShipment.length ? undefined : 'لا توجد طلبات جاهزة للشحن الآن.'}
        {...form.choice('orderId')}
      />
      <UnpaidNotice {...payment} />
      <AppDropdown
        clearable
        label="طريقة التسليم"
        choices={lookupChoices(desk.deliveryMethods)}
        {...form.choice('deliveryMethodId')}
      />
      <AppDropdown clearable label="السائق" choices={lookupChoices(desk.drivers)} {...form.choice('driverId')} />
      <AppDropdown
        clearable
        label="شركة الشحن"
        choices={lookupChoices(desk.shippingCompanies)}
        {...form.choice('shippingCompanyId')}
      />
      <AppTextField label="رقم التتبع" keyboard="reference" {...form.field('trackingNumber')} />
      <AppTextField label="رسوم التوصيل" keyboard="decimal" {...form.field('fee')} />
    </FormDialog>
  )
}

export function AssignShipmentDialog({ shipment, desk: opened, answer }: OfShipment & OfDesk & Asked<true>) {
  const desk = useNewest(opened)
  const form = useFields(
    { driverId: '', shippingCompanyId: '', trackingNumber: shipment.trackingNumber },
    {
      driverId(driverId, { shippingCompanyId, trackingNumber }) {
        const isNewNumber = !['', shipment.trackingNumber].includes(trackingNumber.trim())
        return !driverId && !shippingCompanyId && !isNewNumber && 'اختر السائق أو شركة الشحن'
      },
    },
  )

  async function send(
    { driverId, shippingCompanyId, trackingNumber: _, ...rest }: typeof form.values,
    { trackingNumber }: typeof form.changes,
  ) {
    const carrier = carrierIn(desk, { ...nothingLeft(rest), driverId, shippingCompanyId })
    await repository.assignMerchantShipment(
      shipment.id,
      { driverId, shippingCompanyId, trackingNumber, carrier },
      shipment,
    )
    if (!trackingNumber?.trim()) return
    changeShipmentsDesk(({ shipments }) => ({
      shipments: shipments.map(one =>
        one.id === shipment.id ? { ...one, trackingNumber: trackingNumber.trim() } : one,
      ),
    }))
  }

  const payment = useUnpaid(shipment.orderId)
  return (
    <FormDialog
      title="إسناد الشحنة"
      about={shipment.id}
      form={form}
      disabled={!payment.isKnown}
      {...sendingButton(payment.warning)}
      send={send}
      done="تم إسناد الشحنة"
      lookIn="قائمة الشحنات"
      answer={answer}
    >
      <UnpaidNotice {...payment} />
      <AppDropdown clearable label="السائق" choices={lookupChoices(desk.drivers)} {...form.choice('driverId')} />
      <AppDropdown
        clearable
        label="شركة الشحن"
        choices={lookupChoices(desk.shippingCompanies)}
        {...form.choice('shippingCompanyId')}
      />
      <AppTextField label="رقم التتبع" keyboard="reference" {...form.field('trackingNumber')} />
    </FormDialog>
  )
}

export interface ShipmentStep extends OfShipment {
  /** As the page names the shipment. */
  about: string
  send: (note: string) => Promise<unknown>
  failed: (reason: string) => string
}

/** The parts leave the store with somebody who has no account to say so. */
export function SendOutDialog({ shipment, about, send, failed, answer }: ShipmentStep & Asked<true>) {
  const form = useFields({ note: '' })
  const payment = useUnpaid(shipment.orderId)
  return (
    <FormDialog
      kind="dialog"
      title={shipmentStatusLabel('OUT_FOR_DELIVERY')}
      message={about}
      form={form}
      disabled={!payment.isKnown}
      send={({ note }) => send(note.trim())}
      {...sendingButton(payment.warning, 'تأكيد')}
      done="تم تحديث حالة الشحنة"
      failed={failed}
      answer={answer}
    >
      <UnpaidNotice {...payment} />
      <AppTextField label="ملاحظة اختيارية" hint="يقرؤها العميل" lines={3} {...form.field('note')} />
    </FormDialog>
  )
}

export function RescheduleShipmentDialog({ shipment, answer }: OfShipment & Asked<true>) {
  const form = useFields(
    { day: '', time: '10:00', note: '' },
    {
      day: required('اختر اليوم'),
      // Whoever chooses today mostly leaves the hour that stands there.
      time: (time, { day }) =>
        time ? day && `${day} ${time}` <= formatDate(serverNow(), 'yyyy-MM-dd HH:mm') && 'مضى هذا الوقت' : 'اختر الوقت',
    },
  )
  return (
    <FormDialog
      title="إعادة جدولة التسليم"
      about={shipment.id}
      form={form}
      send={({ day, time, note, ...rest }) => {
        const scheduledAt = `${day} ${time}`
        const newDay = { ...nothingLeft(rest), scheduledAt, note: newDayNote(scheduledAt, note) }
        return repository.rescheduleMerchantShipment(shipment.id, newDay, shipment)
      }}
      done="تمت إعادة جدولة الشحنة"
      lookIn="قائمة الشحنات"
      answer={answer}
    >
      <AppDateField label="موعد التسليم الجديد" min={formatDate(serverNow(), 'yyyy-MM-dd')} {...form.field('day')} />
      <AppDateField label="الوقت" kind="time" {...form.field('time')} />
      <AppTextField label="ملاحظة" hint="يقرؤها العميل والموصل" lines={2} {...form.field('note')} />
    </FormDialog>
  )
}

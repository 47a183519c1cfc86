import { withStatusLabels } from '@/data/logistics/shipment-rules'
import type { MerchantShipment, MerchantShipmentsResponse } from '@/data/merchant/shipments/merchant-shipment'
import { merchantShipmentsRepository } from '@/data/merchant/shipments/merchant-shipments-repository'
import { isStopped, shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { afterWrite } from '@/data/query/query-client'
import { askReason } from '@/shell/saving/ask-reason'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import type { RowActions } from '@/ui/lists/app-actions'
import { sayOnlySupport } from '../late-dialogs'
import { ShipmentDetailsSheet } from './shipment-details-sheet'
import { AssignShipmentDialog, RescheduleShipmentDialog, SendOutDialog } from './shipment-dialogs'

const officeRecords = 'عندما يصل الطلب إلى العميل راسل الدعم لتسجّله الإدارة.'

/** Neither a shipping company nor a driver without a number has an account of its own, and some drivers have left. */
function sayWhoRecords({ driverName }: MerchantShipment, { drivers }: MerchantShipmentsResponse) {
  const driver = drivers.find(one => one.title === driverName)
  if (driver?.phone)
    return showSnack('الموصل هو من يسجّل التسليم من حسابه. أما الاستلام من الفرع فتسجّله من صفحة الطلبات.')
  const answer = !driverName
    ? `شركة الشحن لا تسجّل التسليم هنا. ${officeRecords}`
    : driver
      ? `هذا الموصل بلا رقم يدخل به، فلا يسجّل التسليم هنا. ${officeRecords}`
      : `${driverName} هو من يسجّل التسليم من حسابه، ما دام يوصل لمتجرك. وإن ترك العمل فلا يستطيع: ${officeRecords}`
  return sayOnlySupport('من يسجّل التسليم؟', answer)
}

export const shipmentTitle = (shipment: MerchantShipment) => `طلب ${shipment.orderNumber || shipment.id}`

export const isCarried = (shipment: MerchantShipment) => !shipment.canAssign && shipment.isAssigned && !shipment.isFinal

export const showShipment = ({ id }: MerchantShipment) => ask(ShipmentDetailsSheet, { id })

/** The next step first, where there is one. */
export function shipmentActions(
  shipment: MerchantShipment,
  desk: MerchantShipmentsResponse,
  mayShip: boolean,
): RowActions {
  const details = { label: 'التفاصيل', onPress: () => showShipment(shipment) }
  if (!mayShip) return [details]

  const stepTo = (to: 'OUT_FOR_DELIVERY' | 'FAILED') => ({
    send: (note: string) =>
      merchantShipmentsRepository.updateMerchantShipmentStatus(shipment.id, to, note, shipment.status),
    failed(reason: string) {
      // Mostly the driver has moved the shipment meanwhile.
      afterWrite([['merchant', 'shipments']])
      return withStatusLabels(reason)
    },
  })
  const sendOut = () => ask(SendOutDialog, { shipment, about: shipmentTitle(shipment), ...stepTo('OUT_FOR_DELIVERY') })
  const fail = () =>
    askReason({
      title: shipmentStatusLabel('FAILED'),
      message: shipmentTitle(shipment),
      label: 'سبب فشل التسليم',
      hint: 'يقرؤه العميل',
      required: true,
      danger: true,
      done: 'تم تحديث حالة الشحنة',
      ...stepTo('FAILED'),
    })
  const reschedule = { label: 'إعادة جدولة', onPress: () => ask(RescheduleShipmentDialog, { shipment }) }
  const assign = () => ask(AssignShipmentDialog, { shipment, desk })
  const nextStep =
    (shipment.canAssign && { label: 'إسناد', onPress: assign }) ||
    (shipment.canGoOut && { label: 'خارج للتوصيل', onPress: sendOut }) ||
    (shipment.canReschedule && isStopped(shipment.status) && reschedule)

  return [
    nextStep,
    details,
    isCarried(shipment) &&
      (isStopped(shipment.status) ? { label: 'إسناد إلى غيره', onPress: assign } : { label: 'تم الإسناد' }),
    shipment.canReschedule && nextStep !== reschedule && reschedule,
    isCarried(shipment) && { label: 'من يسجّل التسليم؟', onPress: () => sayWhoRecords(shipment, desk) },
    shipment.canFail && { label: 'فشل', danger: true, onPress: fail },
  ]
}

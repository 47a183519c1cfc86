import { addressOf } from '@/core/routes/address'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import {
  awaitsProofReview,
  buildInvoiceText,
  canAssignMerchantOrderToDriver,
  cancellingAdvice,
  nextOrderActionLabel,
  shouldOpenShipping,
} from '@/data/merchant/orders/order-rules'
import { orderStatusLabel } from '@/data/merchant/orders/order-status'
import { useMay, useOpens } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { cx } from '@/ui/cx'
import { ask } from '@/ui/dialogs/ask'
import { AppActions } from '@/ui/lists/app-actions'
import NextIcon from '~icons/material-symbols/arrow-back-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { sayOnlySupport, sayUnreachable } from '../../late-dialogs'
import { type useDriverName, useMayAssignDrivers, useOrderStep } from '../order-work'

export const orderPage = ({ id }: MerchantOrderModel) => addressOf('/merchant/orders/:id', { id })

const moved = 'تم تحويل الطلب إلى '
const stepTexts = {
  done: moved,
  failed: (isRefusedStep: boolean) =>
    isRefusedStep ? 'تعذر تحديث حالة الطلب. حدّث الصفحة وراجع حالته' : 'تعذر تحديث الطلب',
}

interface OrderButtonsProps {
  order: MerchantOrderModel
  managesBranch: boolean
  driver: ReturnType<typeof useDriverName>
  /** In a table only the main button is in sight; the others open from "المزيد". */
  inTable?: boolean
}

/** What can be done with an order of the list: its next step, and everything else. */
export function OrderButtons({ order, managesBranch, driver, inTable }: OrderButtonsProps) {
  const mayManage = useMay('merchant.orders.manage') && managesBranch
  const mayAssign = useMayAssignDrivers() && managesBranch
  const opens = useOpens()
  const step = useOrderStep(order, stepTexts)
  const [driverName, noteDriver] = driver

  function mainButton() {
    const label = nextOrderActionLabel(order)
    if (awaitsProofReview(order)) {
      return order.hasPaymentProof && !order.areProofsRefused
        ? {
            label: 'معاينة السند',
            icon: EyeIcon,
            href: addressOf('/merchant/orders/:id', { id: order.id, proof: 'open' }),
          }
        : { label: 'تفاصيل الدفع', icon: EyeIcon, href: orderPage(order) }
    }
    if (shouldOpenShipping(order))
      return { label, icon: TruckIcon, href: '/merchant/shipments' as const, disabled: !opens('/merchant/shipments') }
    return step.next ? { label, icon: NextIcon, onPress: step.advance, busy: step.busy } : { label }
  }

  async function reject() {
    const file = await import('../reject-order-sheet').catch(sayUnreachable)
    if (file)
      await ask(file.RejectOrderSheet, { order, status: 'CANCELLED', done: moved + orderStatusLabel('CANCELLED') })
  }
  async function assign() {
    const file = await import('../driver-assignment-dialog').catch(sayUnreachable)
    if (file) noteDriver(await file.showMerchantDriverAssignmentDialog(order))
  }
  const canAssign = canAssignMerchantOrderToDriver(order)
  const advice = cancellingAdvice(order)
  const driverAction = mayAssign &&
    order.needsDelivery &&
    !order.isFinal && {
      label: driverName ? 'تغيير الموصل' : 'إسناد موصل',
      onPress: canAssign && !step.busy ? assign : undefined,
    }

  return (
    <div className={cx('flex items-center gap-x-1.5', inTable ? 'whitespace-nowrap' : 'flex-wrap')}>
      {mayManage && <AppButton small tone={step.next && !inTable ? 'primary' : 'soft'} {...mainButton()} />}
      <AppActions
        shown={inTable ? 0 : 1}
        className="gap-0!"
        actions={[
          canAssign && driverAction,
          mayManage && order.canReject && { label: 'رفض', danger: true, onPress: step.busy ? undefined : reject },
          { label: 'التفاصيل', href: orderPage(order) },
          !canAssign && driverAction,
          mayManage && advice !== '' && { label: 'إلغاء الطلب؟', onPress: () => sayOnlySupport('إلغاء الطلب', advice) },
          { label: 'نسخ الفاتورة', onPress: () => copyAndSay(buildInvoiceText(order), 'تم نسخ ملخص الفاتورة') },
        ]}
      />
    </div>
  )
}

import { useEffect, useMemo, useState } from 'react'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrderDetailQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { branchIdsIn } from '@/data/merchant/orders/order-branch'
import {
  awaitsProofReview,
  buildInvoiceText,
  cancellingAdvice,
  nextOrderActionLabel,
  proofBlockReason,
} from '@/data/merchant/orders/order-rules'
import { orderStatusLabel } from '@/data/merchant/orders/order-status'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { copyAndSay } from '@/ui/buttons/app-copy-button'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import { sayOnlySupport } from '../../late-dialogs'
import { followOthers, useOrderStep } from '../order-work'
import { RejectOrderSheet } from '../reject-order-sheet'
import { useOrderBranches } from '../use-order-branches'
import { DeliveryAssignmentCard } from './delivery-assignment-card'
import { FinanceSettlementCard, InvoiceCard, SummaryCard } from './money-sections'
import { CustomerSheet, HistoryCard, InfoCard, ItemsCard, NotesCard, StatusHeader } from './order-sections'
import { PaymentMethodCard, PaymentProofsCard, type ProofReview } from './payment-sections'

export function MerchantOrderDetailsPage({ id }: { id: string }) {
  const page = usePageData(merchantOrderDetailQuery(id), followOthers)
  const { scope, branchesOf, isPending } = useOrderBranches(useMemo(() => page.data && [page.data], [page.data]))
  const branchIds = page.data ? branchIdsIn(branchesOf(page.data)) : []
  const order = scope.sees(...branchIds) ? page.data : undefined
  const managesBranch = scope.manages(...branchIds)
  const mayManage = useMay('merchant.orders.manage') && managesBranch

  // What was seen and ticked holds for these proofs only: a new one has to be looked at again.
  const proofs = order?.paymentProofs.map(proof => proof.id || proof.reference).join() ?? ''
  const [reviews, setReviews] = useState<Record<string, ProofReview>>({})
  // A proof that is only a reference has no file to open; the tick is all that can be asked for.
  const review = reviews[proofs] ?? { opened: !order?.hasProofFile, confirmed: false }

  // Whoever pressed "see the receipt" in the list came for that; the page opened again is the whole order.
  const [opensProof] = useState(() => new URLSearchParams(location.search).has('proof'))
  useEffect(() => {
    if (opensProof) history.replaceState(history.state, '', location.pathname)
  }, [opensProof])
  const proofsCard = order?.requiresPaymentProof && (
    <PaymentProofsCard
      order={order}
      review={review}
      mayConfirm={mayManage}
      opensProof={opensProof && awaitsProofReview(order)}
      onReview={change => setReviews(all => ({ [proofs]: { ...(all[proofs] ?? review), ...change } }))}
    />
  )

  const copyInvoice = order && (() => copyAndSay(buildInvoiceText(order), 'تم نسخ الفاتورة كنص'))
  const refusal = isPending ? (
    <AppLoadingState />
  ) : (
    <AppEmptyState icon={LockIcon} title="لا تملك صلاحية الوصول إلى هذا الطلب." />
  )

  return (
    <DashboardShell
      title={order ? `طلب ${order.orderNumber}` : 'تفاصيل الطلب'}
      subtitle="متابعة الحالة، الفاتورة، الأصناف، وسجل الطلب"
      onRefresh={page.reload}
      actions={<AppIconButton icon={ReceiptIcon} label="نسخ الفاتورة" onPress={copyInvoice} />}
      footer={order && <OrderButtons order={order} review={review} mayManage={mayManage} />}
    >
      <PageState of={page} errorTitle="تعذر تحميل تفاصيل الطلب">
        {() =>
          order ? (
            <div className="@container">
              <div className="grid grid-cols-1 items-start gap-3 @3xl:grid-cols-[3fr_2fr]">
                <div className="grid grid-cols-1 gap-3">
                  <StatusHeader order={order} />
                  {!order.isFinal && proofsCard}
                  <InfoCard order={order} />
                  <ItemsCard order={order} />
                  <PaymentMethodCard order={order} />
                  {order.isFinal && proofsCard}
                </div>
                <div className="grid grid-cols-1 gap-3">
                  {order.needsDelivery && <DeliveryAssignmentCard order={order} managesBranch={managesBranch} />}
                  <FinanceSettlementCard order={order} />
                  <SummaryCard order={order} />
                  <InvoiceCard order={order} onCopy={copyInvoice} />
                  <HistoryCard order={order} />
                  <NotesCard order={order} />
                </div>
              </div>
            </div>
          ) : (
            refusal
          )
        }
      </PageState>
    </DashboardShell>
  )
}

const updated = 'تم تحديث الحالة إلى '

interface OrderButtonsProps {
  order: MerchantOrderModel
  review: ProofReview
  mayManage: boolean
}

function OrderButtons({ order, review, mayManage }: OrderButtonsProps) {
  const step = useOrderStep(order, { done: updated })
  const blockReason = proofBlockReason(order, review)
  const advice = cancellingAdvice(order)
  const reject = () =>
    ask(RejectOrderSheet, { order, status: 'REJECTED', done: updated + orderStatusLabel('REJECTED') })
  return (
    <div className="flex flex-wrap items-center gap-2">
      {mayManage && (
        <AppButton
          label={blockReason ?? (step.next || order.awaitsCustomer ? nextOrderActionLabel(order) : 'لا إجراء')}
          onPress={blockReason ? undefined : step.advance}
          busy={step.busy}
          className="max-sm:flex-[1_1_6rem] max-sm:px-2 max-sm:text-sm sm:min-w-56"
        />
      )}
      {mayManage && order.canReject && (
        <AppButton small outlined tone="danger" label="رفض" onPress={step.busy ? undefined : reject} />
      )}
      {mayManage && advice && (
        <AppButton small tone="ghost" label="إلغاء الطلب؟" onPress={() => sayOnlySupport('إلغاء الطلب', advice)} />
      )}
      <AppButton
        small
        outlined
        icon={PhoneIcon}
        label="بيانات العميل"
        onPress={order.customerPhone === null ? undefined : () => ask(CustomerSheet, { order })}
      />
    </div>
  )
}

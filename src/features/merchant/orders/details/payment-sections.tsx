import { useEffect } from 'react'
import { formatMoney } from '@/core/format/number'
import { type MerchantOrderPaymentProofModel, proofStatusLook } from '@/data/merchant/orders/order-payment'
import { isPaid, refusedProofNote } from '@/data/merchant/orders/order-rules'
import { paymentStatusLabel } from '@/data/merchant/orders/order-status'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppCheckRow } from '@/ui/fields/toggles'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { type OfOrder, timeText } from './order-sections'

export function PaymentMethodCard({ order }: OfOrder) {
  const { isPayAtReceipt, paymentDestination: account } = order
  const isKnown = account.compactLabel !== ''
  // There is nothing left to decide, or, paid from the app's wallet, neither a transfer nor a proof to look for.
  const isSettled = !isPayAtReceipt && (order.isFinal || (isPaid(order) && !order.hasPaymentProof))
  const hasTransferred = order.hasPaymentProof && !order.areProofsRefused
  const deadline = order.status === 'PENDING' ? 'الموافقة على الطلب' : 'تسليم القطع'
  const advice = isKnown
    ? `${hasTransferred ? 'حوّل' : 'يحوّل'} العميل المبلغ إلى حساب متجرك الموضح أدناه. راجع السند وتأكد من وصول المبلغ قبل ${deadline}.`
    : `راجع سند التحويل والحساب المستلم قبل ${deadline}.`
  return (
    <AppPanel stack title={isPayAtReceipt ? 'طريقة التحصيل عند الاستلام' : 'التحويل المسبق وحساب الاستلام'}>
      <AppNotice tone={isPayAtReceipt || (isSettled && isPaid(order)) ? 'success' : 'info'}>
        <b className="block">{isolate(order.paymentCollectionLabel)}</b>
        {isolate(
          isPayAtReceipt
            ? order.paymentCollectionDescription
            : isSettled
              ? paymentStatusLabel(order.paymentStatus)
              : advice,
        )}
      </AppNotice>
      {isKnown && (
        <AppFacts
          facts={[
            ifAny('البنك/المحفظة', account.providerName),
            ifAny('اسم الحساب', account.accountName),
            ifAny('رقم الحساب/المحفظة', account.accountIdentifier),
            !isPayAtReceipt && ifAny('المحافظة', account.governorate),
          ]}
        />
      )}
      {isKnown && isPayAtReceipt && (
        <p className="text-sm text-muted">
          هذا تحويل عند الاستلام، لذلك لا يُطلب سند قبل قبول الطلب. يؤكد الموصل أو موظف الفرع وصول المبلغ وقت التسليم.
        </p>
      )}
      {!isKnown && !isPayAtReceipt && !isSettled && (
        <AppNotice tone="warning">لا يظهر الحساب الذي حوّل إليه العميل. افتح السند وتحقق منه قبل الموافقة.</AppNotice>
      )}
    </AppPanel>
  )
}

export interface ProofReview {
  opened: boolean
  confirmed: boolean
}

interface PaymentProofsProps extends OfOrder {
  review: ProofReview
  onReview: (change: Partial<ProofReview>) => void
  mayConfirm: boolean
  /** Shows the receipt at once, to somebody who came for it. */
  opensProof: boolean
}

export function PaymentProofsCard({ order, review, onReview, mayConfirm, opensProof }: PaymentProofsProps) {
  const { hasPaymentProof, hasApprovedPaymentProof: isApproved, isFinal } = order
  const open = async (proof: MerchantOrderPaymentProofModel) => {
    await showProof(proof)
    onReview({ opened: true })
  }
  // What was refused before stands below, so that the decision is next to the receipt that it is about.
  const refused = order.paymentProofs.filter(isRefused)
  const standing = order.areProofsRefused ? refused : order.paymentProofs.filter(proof => !isRefused(proof))
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, on arrival
  useEffect(() => {
    const newest = opensProof && standing.filter(hasFile).at(-1)
    if (newest) void open(newest)
  }, [])
  const refusal = refusedProofNote(order)
  // They are asked about once, before the order is accepted.
  const isToReview = hasPaymentProof && order.status === 'PENDING' && !refusal
  const tiles = (proofs: readonly MerchantOrderPaymentProofModel[]) =>
    proofs.map((proof, index) => <PaymentProofTile key={proof.id || index} proof={proof} onOpen={() => open(proof)} />)
  return (
    <AppPanel
      stack
      title="سندات الدفع والتحويل"
      subtitle={
        isFinal
          ? undefined
          : 'يظهر سند الدفع هنا حتى تتأكد أن العميل حوّل المبلغ إلى حساب متجرك المحدد في الطلب. راجع السند قبل متابعة تجهيز الطلب.'
      }
    >
      {!hasPaymentProof && !isPaid(order) && !isFinal && (
        <AppNotice tone="danger">هذا الطلب يُدفع بتحويل أو محفظة. لا تعتمد الطلب قبل رفع سند الدفع من العميل.</AppNotice>
      )}
      {!hasPaymentProof && <p className="text-muted">لا توجد سندات دفع مرفوعة لهذا الطلب حتى الآن.</p>}
      {refusal && <AppNotice tone="warning">{refusal}</AppNotice>}
      {isToReview && !review.opened && !isApproved && (
        <AppNotice tone="warning" icon={EyeIcon}>
          افتح سند الدفع أولاً وتأكد أن المبلغ وصل إلى حساب متجرك قبل اعتماد الطلب.
        </AppNotice>
      )}
      {tiles(standing)}
      {isToReview && mayConfirm && (
        <AppCheckRow
          label="أؤكد أنني راجعت السند وتحققت من وصول المبلغ إلى حساب المتجر"
          help="افتح السند وأكد مطابقته لتتمكن من قبول الطلب."
          checked={review.confirmed || isApproved}
          onChange={review.opened || isApproved ? confirmed => onReview({ confirmed }) : undefined}
        />
      )}
      {standing !== refused && tiles(refused)}
    </AppPanel>
  )
}

const fileUrlOf = (proof: MerchantOrderPaymentProofModel) => proof.fileUrl.trim() || proof.downloadUrl.trim()
const hasFile = (proof: MerchantOrderPaymentProofModel) => Boolean(fileUrlOf(proof) || proof.fileDataUrl.trim())

const isRefused = (proof: MerchantOrderPaymentProofModel) => proofStatusLook(proof.status).tone === 'error'

const showProof = (proof: MerchantOrderPaymentProofModel) =>
  showSecureFilePreview({
    title: 'سند الدفع',
    fileName: proof.fileName || 'payment-proof',
    dataUrl: proof.fileDataUrl,
    fileUrl: fileUrlOf(proof),
  })

function PaymentProofTile({ proof, onOpen }: { proof: MerchantOrderPaymentProofModel; onOpen: () => void }) {
  return (
    <div className="grid grid-cols-1 gap-2 rounded-field border border-line p-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <b>{isolate(proof.reference ? `مرجع: ${proof.reference}` : 'سند تحويل')}</b>
        <AppCardStatus {...proofStatusLook(proof.status)} />
      </div>
      <AppFacts
        dense
        facts={[
          ifAny('الجهة:', proof.providerName),
          ifAny('المرسل:', proof.senderName),
          ifAny('حساب/هاتف المرسل:', proof.senderIdentifier),
          proof.amount > 0 && ['المبلغ:', formatMoney(proof.amount, proof.currency)],
          ifAny('الملف:', proof.fileName),
          ifAny('تاريخ الرفع:', timeText(proof.createdAt)),
        ]}
      />
      {hasFile(proof) && (
        <AppButton small tone="soft" icon={EyeIcon} label="فتح السند" onPress={onOpen} className="justify-self-start" />
      )}
    </div>
  )
}

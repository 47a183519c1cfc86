import { formatMoney } from '@/core/format/number'
import type { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { isolate } from '@/ui/text/isolate'
import type { Payment } from './use-payment'

interface ActionsCardProps {
  summary: CustomerPaymentSummary
  payment: Payment
}

export function ActionsCard({ summary, payment: { wallet, busy } }: ActionsCardProps) {
  const { canPayFromWallet, canRetry, walletBalance, currency } = summary
  if (!canPayFromWallet && !canRetry) return null
  return (
    <AppPanel title="إجراءات الدفع">
      {walletBalance > 0 && (
        <p className="text-sm text-muted">{isolate(`رصيد محفظة برنتوفا: ${formatMoney(walletBalance, currency)}`)}</p>
      )}
      {canPayFromWallet ? (
        <AppButton
          wide
          outlined={summary.canUploadProof}
          label="الدفع من محفظة برنتوفا الآن"
          busy={wallet.busy}
          onPress={busy && !wallet.busy ? undefined : () => void wallet.run()}
          className="mt-3"
        />
      ) : (
        <p className="text-sm text-muted">يمكن إعادة محاولة الدفع بعد تصحيح بيانات الوسيلة أو التواصل مع الدعم.</p>
      )}
    </AppPanel>
  )
}

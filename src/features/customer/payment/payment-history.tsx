import { formatMoney } from '@/core/format/number'
import { paymentEventLabel, paymentStatusLabel } from '@/data/cart/checkout/payment-labels'
import type { CustomerPaymentProof, CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { friendlyDate } from '@/data/orders/order-date'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { Joined } from '@/ui/text/joined'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import TimelineIcon from '~icons/material-symbols/timeline'

const when = (time: string) => friendlyDate(time, '')

export function ProofsHistoryCard({ proofs }: Pick<CustomerPaymentSummary, 'proofs'>) {
  if (!proofs.length) return null
  return (
    <AppPanel title="سندات الدفع المرسلة">
      <div className="divide-y divide-line">
        {proofs.map(proof => (
          <PaymentProofTile key={proof.id} proof={proof} />
        ))}
      </div>
    </AppPanel>
  )
}

function PaymentProofTile({ proof }: { proof: CustomerPaymentProof }) {
  const { status, senderName, declaredAmount, declaredCurrency, reviewNote } = proof
  const isReviewed = ['APPROVED', 'REJECTED'].includes(status.toUpperCase())
  return (
    <div className="pb-3 last:pb-0">
      <AppTile
        icon={ReceiptIcon}
        title={proof.reference || 'سند دفع'}
        text={
          <Joined
            parts={[
              paymentStatusLabel(status),
              senderName && `المرسل: ${senderName}`,
              declaredAmount !== null && formatMoney(declaredAmount, declaredCurrency),
              proof.fileName,
              when(proof.createdAt),
            ]}
          />
        }
      />
      {isReviewed && (
        <div className="flex flex-wrap gap-2">
          <MatchChip label="المبلغ" matches={proof.amountMatches} />
          <MatchChip label="العملة" matches={proof.currencyMatches} />
        </div>
      )}
      {reviewNote.trim() && <p className="mt-2 text-sm">{`ملاحظة المراجع: ${reviewNote}`}</p>}
    </div>
  )
}

const MatchChip = ({ label, matches }: { label: string; matches: boolean }) => (
  <AppCardStatus label={`${label}: ${matches ? 'مطابق' : 'غير مطابق'}`} tone={matches ? 'success' : 'error'} />
)

export function EventsCard({ events }: Pick<CustomerPaymentSummary, 'events'>) {
  if (!events.length) return null
  return (
    <AppPanel title="سجل حالة الدفع">
      {events.map(({ eventType, toStatus, amount, currency, reference, createdAt }, index) => (
        <AppTile
          // biome-ignore lint/suspicious/noArrayIndexKey: events have no name of their own and are only ever added
          key={index}
          icon={TimelineIcon}
          title={paymentEventLabel(eventType)}
          text={
            <Joined
              parts={[
                toStatus && paymentStatusLabel(toStatus),
                amount !== null && formatMoney(amount, currency),
                reference,
                when(createdAt),
              ]}
            />
          }
        />
      ))}
    </AppPanel>
  )
}

export function AttemptsCard({ attempts }: Pick<CustomerPaymentSummary, 'attempts'>) {
  if (!attempts.length) return null
  return (
    <AppPanel title="محاولات الدفع">
      {attempts.map(({ attemptNumber, status, createdAt, message }, index) => (
        <AppTile
          // biome-ignore lint/suspicious/noArrayIndexKey: attempts are only ever added
          key={index}
          icon={HistoryIcon}
          title={`محاولة ${attemptNumber} - ${paymentStatusLabel(status)}`}
          text={<Joined parts={[when(createdAt), message]} />}
        />
      ))}
    </AppPanel>
  )
}

import type { ReactNode } from 'react'
import { formatMoney } from '@/core/format/number'
import { awaitsTransfer, type transferHold } from '@/data/cart/checkout/payment-hold'
import { paymentMethodLabel, paymentStatusLabel, paymentText } from '@/data/cart/checkout/payment-labels'
import type { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import type { PageData } from '@/shell/page/use-page-data'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import ErrorIcon from '~icons/material-symbols/error-outline-rounded'
import WaitIcon from '~icons/material-symbols/hourglass-top-rounded'
import InfoIcon from '~icons/material-symbols/info-outline-rounded'

const sum = ({ amount, currency }: CustomerPaymentSummary) => formatMoney(amount, currency)

export function ResultHero({ summary }: { summary: CustomerPaymentSummary }) {
  const { isSuccess, isFailed } = summary
  const status = paymentStatusLabel(summary.paymentStatus)
  const colour = isSuccess ? 'text-success' : isFailed ? 'text-danger' : 'text-warning'
  const figures: [value: string, caption: string, colour?: string][] = [
    [status, 'آخر حالة مسجلة للدفع', colour],
    [sum(summary), 'المبلغ المطلوب للطلب'],
    [paymentMethodLabel(summary), 'طريقة الدفع المختارة'],
  ]
  return (
    <AppCommerceHero
      eyebrow={`طلب ${summary.orderNumber}`}
      title={summary.resultTitle || status}
      subtitle={
        summary.resultMessage.trim() ? summary.resultMessage : 'يمكنك متابعة الطلب وحالة المراجعة من صفحة طلباتي.'
      }
      icon={isSuccess ? CheckIcon : isFailed ? ErrorIcon : WaitIcon}
    >
      <AppHeroFigures figures={figures} />
    </AppCommerceHero>
  )
}

type Fact = [label: string, value: ReactNode]
type TransferHold = NonNullable<ReturnType<typeof transferHold>>

export function PaymentInfoCard({ summary }: { summary: CustomerPaymentSummary }) {
  const { submittedAmount, submittedCurrency, currency, transactionReference } = summary
  const facts: Fact[] = [
    ['رقم الطلب', summary.orderNumber],
    ['طريقة الدفع', paymentMethodLabel(summary)],
    ['حالة الدفع', paymentStatusLabel(summary.paymentStatus)],
    [
      'المبلغ المطلوب',
      <span key="sum" className="text-lg text-primary-ink">
        {isolate(sum(summary))}
      </span>,
    ],
  ]
  if (submittedAmount !== null) {
    facts.push(['المبلغ المرسل', formatMoney(submittedAmount, submittedCurrency ?? currency)])
  }
  if (transactionReference) facts.push(['مرجع العملية', transactionReference])
  return (
    <AppPanel title="ملخص الدفع">
      <AppFacts facts={facts} />
      <AppCopyButton
        named
        outlined
        wide
        label="نسخ بيانات الدفع"
        text={paymentText(summary)}
        done="تم نسخ بيانات الدفع"
        className="mt-2"
      />
    </AppPanel>
  )
}

/** Stands in the place of an account as long as an unanswered payment may have arrived. */
export const PerhapsPaid = ({ of }: { of: Pick<PageData<unknown>, 'reload' | 'reloading'> }) => (
  <AppNotice tone="warning" actionLabel="تحقق الآن" onAction={of.reload} busy={of.reloading}>
    ربما وصل دفعك قبل انقطاع الاتصال. لا تحوّل أي مبلغ حتى نتحقق من ذلك.
  </AppNotice>
)

/** Why nothing may be transferred, where the account would stand. */
export const HoldNotice = ({ hold: { resultTitle, resultMessage } }: { hold: TransferHold }) => (
  <AppNotice tone="danger">
    {resultTitle && <b className="block">{resultTitle}</b>}
    {resultMessage}
  </AppNotice>
)

/** Who reads that a receipt was refused, beside an account and its sum, would transfer a second time. */
export const RefusedReceipt = ({ summary: { paymentStatus, proofs } }: { summary: CustomerPaymentSummary }) =>
  paymentStatus.trim().toUpperCase() === 'REJECTED' &&
  proofs.length > 0 && <AppNotice tone="warning">إن كنت قد حوّلت المبلغ فلا تحوّله مرة أخرى: أرسل سندًا أوضح.</AppNotice>

export function DestinationCard({ summary }: { summary: CustomerPaymentSummary }) {
  const { destination } = summary
  if (!destination) return null
  const { accountIdentifier, iban, instructions } = destination
  const facts: Fact[] = [
    ...(awaitsTransfer(summary) ? [['المبلغ', sum(summary)] satisfies Fact] : []),
    ['البنك أو المحفظة', destination.providerName],
    ['اسم الحساب', destination.accountName],
    ['رقم الحساب/المحفظة', <Copyable key="account" value={accountIdentifier} />],
  ]
  if (iban) facts.push(['IBAN', <Copyable key="iban" value={iban} />])
  facts.push(['العملة', destination.currency])
  return (
    <AppPanel title="بيانات حساب الاستلام">
      <RefusedReceipt summary={summary} />
      <AppFacts facts={facts} />
      {instructions && <Instruction text={instructions} />}
    </AppPanel>
  )
}

const Copyable = ({ value }: { value: string }) => (
  <span className="inline-flex max-w-full flex-wrap items-center gap-1 wrap-anywhere">
    {isolate(value)}
    <AppCopyButton text={value} className="-my-3 -me-3" />
  </span>
)

export function InstructionsCard({ instructions }: Pick<CustomerPaymentSummary, 'instructions'>) {
  if (!instructions.length) return null
  return (
    <AppPanel title="تعليمات الدفع">
      {instructions.map(text => (
        <Instruction key={text} text={text} />
      ))}
    </AppPanel>
  )
}

const Instruction = ({ text }: { text: string }) => (
  <p className="flex items-start gap-2 py-1.5">
    <InfoIcon aria-hidden className="mt-0.5 size-5 shrink-0 text-primary-ink" />
    <span>{isolate(text)}</span>
  </p>
)

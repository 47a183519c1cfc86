import { useQuery } from '@tanstack/react-query'
import { toCents } from '@/core/format/amounts'
import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { digitsOf } from '@/core/search/row-search'
import { addDays, adenDay } from '@/core/time/aden-time'
import { repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional, required } from '@/ui/fields/checks'
import { isolate } from '@/ui/text/isolate'
import { numberIn, type StepProps, useStep } from './step'

export function WarrantyDialog(props: StepProps) {
  const count = number({ min: 0, whole: true })
  const form = useStep(
    props,
    'warranty',
    { days: '30', terms: '', nextDate: '', nextOdometer: '' },
    {
      days: count,
      terms: required(),
      nextOdometer: optional(number({ min: props.order.odometerIn, whole: true })),
    },
  )
  const send = ({ days, terms, nextDate, nextOdometer, ...rest }: typeof form.values) => {
    const next = { nextDate, nextOdometer: parseTypedNumber(nextOdometer) ?? undefined }
    const warranty = { ...nothingLeft(rest), days: numberIn(days), terms, ...next }
    return props.write(at => repository.readyForDelivery(at, warranty))
  }
  return (
    <FormDialog
      title="الضمان والصيانة القادمة"
      submitLabel="إصدار الفاتورة والجاهزية"
      cancelLabel="تراجع"
      form={form}
      send={send}
      done="تم إصدار الفاتورة وأصبح الأمر جاهزًا للتسليم"
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      <AppTextField label="مدة الضمان بالأيام" keyboard="number" {...form.field('days')} />
      <AppTextField label="شروط الضمان" lines={4} {...form.field('terms')} />
      <AppDateField
        label="تاريخ الصيانة القادمة (اختياري)"
        clearable
        min={adenDay()}
        max={addDays(adenDay(), 3650)}
        {...form.field('nextDate')}
      />
      <AppTextField label="عداد الصيانة القادمة (اختياري)" keyboard="number" {...form.field('nextOdometer')} />
    </FormDialog>
  )
}

const methods = [
  { value: 'CASH', label: 'نقداً' },
  { value: 'BANK_TRANSFER', label: 'تحويل بنكي' },
  { value: 'MANUAL', label: 'تحصيل يدوي آخر' },
]

export function PaymentDialog(props: StepProps) {
  const { order: opened } = props
  const { data: order = opened } = useQuery({ ...workshopMaintenanceOrderQuery(opened.id), enabled: false })
  const form = useStep(
    props,
    'payment',
    { amount: formatNumber(opened.balance, { decimals: 2 }), provider: 'CASH', reference: '', note: '' },
    { amount: number({ min: 0.01, max: order.balance, message: 'أدخل مبلغاً صحيحاً لا يتجاوز الرصيد' }) },
  )
  const paidMeanwhile = order.payments.slice(opened.payments.length).map(one => repairMoney(one.amount, order.currency))
  return (
    <FormDialog
      title="تسجيل دفعة على الفاتورة"
      message={
        <>
          <p>{isolate(`الرصيد المستحق: ${repairMoney(order.balance, order.currency)}`)}</p>
          {paidMeanwhile.length > 0 && (
            <AppNotice live tone="warning">
              {`سُجلت الآن دفعة ${paidMeanwhile.join(' و')}. إن كانت هي نفسها فلا تسجلها مرة ثانية.`}
            </AppNotice>
          )}
        </>
      }
      submitLabel="تأكيد التحصيل"
      cancelLabel="تراجع"
      form={form}
      send={({ amount, provider, reference, note, ...rest }) => {
        const how = { ...nothingLeft(rest), provider, reference, note }
        return props.write(at => repository.recordPayment(at, { ...how, amount: toCents(numberIn(amount)) }))
      }}
      done="تم تسجيل الدفعة وتحديث رصيد الفاتورة"
      lookIn="الفاتورة"
      answer={props.answer}
    >
      <AppTextField label="المبلغ المحصّل" keyboard="decimal" {...form.field('amount')} />
      <AppDropdown label="طريقة التحصيل" choices={methods} {...form.choice('provider')} />
      <AppTextField label="مرجع العملية - اختياري" keyboard="reference" {...form.field('reference')} />
      <AppTextField label="ملاحظة - اختيارية" lines={2} {...form.field('note')} />
    </FormDialog>
  )
}

export function DeliveryDialog(props: StepProps) {
  const { order } = props
  const form = useStep(
    props,
    // A newer code makes the typed one worthless.
    `delivery.${order.delivery?.otpIssuedAt?.getTime() ?? ''}`,
    { otp: '', odometer: String(order.odometerIn) },
    {
      otp: otp => digitsOf(otp).length !== 6 && 'أدخل الرمز المكوّن من 6 أرقام',
      odometer: number({ min: order.odometerIn, whole: true }),
    },
  )
  return (
    <FormDialog
      title="تأكيد تسليم السيارة"
      message={order.balance > 0 && `الرصيد المستحق: ${repairMoney(order.balance, order.currency)}`}
      submitLabel="تأكيد التسليم"
      cancelLabel="تراجع"
      form={form}
      send={({ otp, odometer, ...rest }) =>
        props.write(at =>
          repository.deliver(at, { ...nothingLeft(rest), otp: digitsOf(otp), odometerOut: numberIn(odometer) }),
        )
      }
      done="تم التسليم وإنشاء سجل صيانة السيارة"
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      {/* Room for the blanks that a copied code brings along. */}
      <AppTextField label="رمز التسليم" keyboard="number" maxLength={12} {...form.field('otp')} />
      <AppTextField label="قراءة العداد عند الخروج" keyboard="number" {...form.field('odometer')} />
    </FormDialog>
  )
}

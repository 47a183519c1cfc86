import { formatMoney } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { type CancellationOptions, cancellingQuestion, refundText } from '@/data/orders/order-cancellation'
import { cancelLabels } from '@/data/orders/order-labels'
import { cancellationOptionsQuery } from '@/data/orders/orders-queries'
import { ordersRepository } from '@/data/orders/orders-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow, AppChip } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import CancelIcon from '~icons/material-symbols/cancel-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import HistoryIcon from '~icons/material-symbols/history-rounded'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import { orderRoutes } from './order-routes'

export function OrderCancelPage({ orderId }: { orderId: string }) {
  const options = usePageData(cancellationOptionsQuery(orderId))
  const backToOrder = () => go(orderRoutes.detail(orderId), { replace: true })
  return (
    <AppScaffold title="إلغاء الطلب" onRefresh={options.reload}>
      <PageState of={options} errorTitle="تعذر فحص الإلغاء">
        {loaded => <CancelForm orderId={orderId} options={loaded} backToOrder={backToOrder} />}
      </PageState>
      {options.error && !options.data && (
        <div className="-mt-6 text-center">
          <AppButton outlined label="العودة للطلب" onPress={backToOrder} />
        </div>
      )}
    </AppScaffold>
  )
}

interface CancelFormProps {
  orderId: string
  options: CancellationOptions
  backToOrder: () => void
}

function CancelForm({ orderId, options, backToOrder }: CancelFormProps) {
  const { canCancel, orderNumber, reasons } = options
  const form = useFields({ code: 'CUSTOMER_CHANGED_MIND', note: '', agreed: false }, undefined, {
    draft: personalDraft(`brintova.order-cancel.${orderId}`),
  })
  const { code, agreed } = form.values
  const note = form.values.note.trim()
  const reason = reasons.find(one => one.code === code)
  const isReady = canCancel && reason && note.length >= 6 && agreed
  const save = useSave(
    form,
    ({ code, note, agreed, ...rest }) =>
      ordersRepository.cancelOrder(orderId, {
        ...nothingLeft(rest),
        acknowledged: agreed,
        note,
        reason: `${reasons.find(one => one.code === code)?.label} - ${note.trim()}`,
        reasonCode: code,
      }),
    {
      done: 'تم إلغاء الطلب',
      onDone: backToOrder,
      failed: 'تعذر إلغاء الطلب: ',
      lookIn: 'تفاصيل الطلب',
    },
  )

  const submit = async () => {
    const sure = await confirm({
      title: 'تأكيد الإلغاء',
      message: cancellingQuestion(orderNumber, options.paymentStatus),
      confirmLabel: 'نعم، إلغاء الطلب',
      cancelLabel: 'تراجع',
      danger: true,
    })
    if (sure) save.submit()
  }

  return (
    <div className="mx-auto grid max-w-3xl grid-cols-1 gap-4">
      <SaveForm of={save}>
        <Header options={options} />
        <Eligibility options={options} />
        <AppPanel title="سبب الإلغاء">
          <p className="text-sm text-muted">اختر السبب الأقرب، ثم اكتب تفاصيل مختصرة في الحقل التالي.</p>
          <div className="mt-3 flex flex-wrap gap-2">
            {reasons.map(one => (
              <AppChip
                key={one.code}
                label={one.label}
                selected={one === reason}
                onPress={() => form.set({ code: one.code })}
              />
            ))}
          </div>
        </AppPanel>
        <AppCard>
          <AppTextField
            label="تفاصيل الإلغاء"
            hint="مثال: وجدت القطعة بسعر آخر، أو لم أعد أحتاج الطلب..."
            help="يجب كتابة سبب واضح لا يقل عن 6 أحرف ليظهر للتاجر والدعم."
            lines={3}
            maxLength={300}
            {...form.field('note')}
          />
        </AppCard>
        <Impact options={options} />
        <AppPanel title="سياسة الإلغاء">
          <ul className="mt-2 list-disc space-y-1.5 ps-5">
            {options.policies.map(policy => (
              <li key={policy}>{policy}</li>
            ))}
          </ul>
        </AppPanel>
        <AppCard padding="px-4 py-2">
          <AppCheckRow
            label="أوافق على إلغاء الطلب وتطبيق سياسة الإلغاء"
            help="لن يتم تنفيذ الإلغاء قبل تحديد السبب وكتابة الملاحظة والموافقة على السياسة."
            {...form.toggle('agreed')}
          />
        </AppCard>
      </SaveForm>
      <AppButton
        tone="danger"
        label={save.busy ? 'جاري إلغاء الطلب...' : 'تأكيد إلغاء الطلب'}
        onPress={isReady && !save.busy ? submit : undefined}
      />
      <AppButton outlined label="العودة بدون إلغاء" onPress={save.busy ? undefined : backToOrder} />
    </div>
  )
}

function Header({ options: { orderNumber, merchantName } }: { options: CancellationOptions }) {
  return (
    <div className="flex items-start gap-3">
      <AppIconContainer icon={CancelIcon} tone="error" />
      <div className="min-w-0">
        <h2 className="text-xl leading-snug font-bold">{isolate(`إلغاء الطلب ${orderNumber}`)}</h2>
        <p className="truncate">{merchantName}</p>
        <p className="text-sm text-muted">راجع ما يترتب على الإلغاء قبل أن تؤكده. سيصل المتجر إشعار به.</p>
      </div>
    </div>
  )
}

function Eligibility({ options }: { options: CancellationOptions }) {
  const { canCancel, message, status, paymentStatus, total, currency } = options
  return (
    <AppCard tone={canCancel ? 'success' : 'danger'}>
      <div className="flex items-center gap-3">
        <AppIconContainer icon={canCancel ? CheckIcon : LockIcon} tone={canCancel ? 'success' : 'error'} />
        <div>
          <h3 className="font-bold">{canCancel ? 'الطلب قابل للإلغاء الآن' : 'لا يمكن إلغاء الطلب الآن'}</h3>
          <p className="text-sm">{message}</p>
        </div>
      </div>
      <AppFacts
        facts={[
          ['حالة الطلب', cancelLabels.status(status)],
          ['حالة الدفع', cancelLabels.payment(paymentStatus)],
          ['الإجمالي', formatMoney(total, currency, { decimals: 2 })],
        ]}
      />
    </AppCard>
  )
}

function Impact({ options }: { options: CancellationOptions }) {
  const { orderNumber, canCancel, total, currency, paymentStatus } = options
  const effects = [
    [BoxIcon, 'إرجاع الكميات المحجوزة إلى مخزون المتجر عند نجاح الإلغاء.'],
    [PaymentIcon, refundText(paymentStatus)],
    [BellIcon, 'إرسال إشعار للمتجر والاحتفاظ بسجل الحالة داخل الطلب.'],
    [HistoryIcon, 'يمكنك الرجوع لتفاصيل الطلب لمراجعة سبب الإلغاء وتاريخه.'],
  ] as const
  const summary = [
    `طلب ${orderNumber}`,
    `حالة الإلغاء: ${canCancel ? 'مسموح' : 'غير مسموح'}`,
    `الإجمالي: ${formatMoney(total, currency, { decimals: 2 })}`,
  ]
  return (
    <AppPanel title="ماذا سيحدث بعد الإلغاء؟">
      <ul className="my-3 grid gap-3">
        {effects.map(([Icon, text]) => (
          <li key={text} className="flex items-start gap-3">
            <Icon aria-hidden className="size-6 shrink-0 text-primary" />
            {text}
          </li>
        ))}
      </ul>
      <AppCopyButton named small outlined text={summary.join(' | ')} label="نسخ ملخص الإلغاء" />
    </AppPanel>
  )
}

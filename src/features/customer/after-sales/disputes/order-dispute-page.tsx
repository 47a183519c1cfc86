import { useEffect } from 'react'
import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { disputeOptionsQuery } from '@/data/after-sales/after-sales-queries'
import {
  caseOrderStatusLabel,
  disputeReasonLabel,
  priorityLabel,
  usualDisputeReasons,
} from '@/data/after-sales/case-labels'
import { amongOffered, sendDisputeRequest } from '@/data/after-sales/case-requests'
import type { CustomerDisputeModel, CustomerDisputeOptionsModel } from '@/data/after-sales/dispute-models'
import { personalDraft } from '@/data/auth/personal-draft'
import { detailLabels } from '@/data/orders/order-labels'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterChips } from '@/shell/lists/filter-bar'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength } from '@/ui/fields/checks'
import { AppCheckRow, AppRadioRows } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppFacts } from '@/ui/layout/app-facts'
import BlockIcon from '~icons/material-symbols/block'
import GavelIcon from '~icons/material-symbols/gavel-rounded'
import { Bullets, TwoStacks } from '../case-parts'
import { caseRoutes } from '../case-routes'
import { EvidenceField, useEvidence, withEvidence } from '../evidence'

type OptionsProps = { options: CustomerDisputeOptionsModel }

export function OrderDisputePage({ id }: { id: string }) {
  const loaded = usePageData(disputeOptionsQuery(id))
  return (
    <AppScaffold title="فتح نزاع أو شكوى" onRefresh={loaded.reload}>
      <PageState of={loaded} errorTitle="تعذر فحص إمكانية فتح النزاع">
        {options => {
          const { activeDispute, canOpen, blockedReason } = options
          if (activeDispute) return <OpenDispute orderId={id} dispute={activeDispute} />
          if (canOpen) return <DisputeForm orderId={id} options={options} />
          return (
            <>
              <OrderInfoCard options={options} />
              <AppEmptyState
                icon={BlockIcon}
                title="لا يمكن فتح نزاع لهذا الطلب حاليًا"
                message={blockedReason || 'راجع حالة الطلب أو تواصل مع الدعم.'}
              />
            </>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

const draftOf = (orderId: string) => personalDraft<object>(`brintova.dispute.${orderId}`)

function OpenDispute({ orderId, dispute }: { orderId: string; dispute: CustomerDisputeModel }) {
  const evidence = useEvidence('DISPUTE_DRAFT', orderId)
  // biome-ignore lint/correctness/useExhaustiveDependencies: looked at once
  useEffect(() => {
    const draft = draftOf(orderId)
    if (!draft.sent()) return
    // The try that was never answered has opened this dispute, and must not be offered again once it is over.
    draft.keep({})
    draft.noteSent()
    evidence.clear()
  }, [])
  return (
    <AppEmptyState
      icon={GavelIcon}
      title="يوجد نزاع مفتوح لهذا الطلب"
      message={`الحالة: ${dispute.statusLabel}`}
      actionLabel="متابعة النزاع"
      actionHref={caseRoutes.dispute(dispute.publicId)}
    />
  )
}

const OrderInfoCard = ({ options }: OptionsProps) => (
  <AppPanel title={`الطلب ${options.orderNumber}`}>
    <AppFacts
      dense
      facts={[
        ['المتجر', options.organizationName],
        ['حالة الطلب', caseOrderStatusLabel(options.status)],
        ['حالة الدفع', detailLabels.payment(options.paymentStatus)],
      ]}
    />
  </AppPanel>
)

const guidelines = [
  'اشرح المشكلة بوضوح.',
  'أرفق صورًا أو ملفات تثبت المشكلة إن وجدت.',
  'سيتم إنشاء محادثة نزاع مرتبطة بالطلب.',
  'تستطيع متابعة الردود والقرار من صفحة النزاعات.',
]

const priorities = ['NORMAL', 'HIGH', 'URGENT'].map(value => ({ value, label: priorityLabel(value) }))

function DisputeForm({ orderId, options }: OptionsProps & { orderId: string }) {
  const form = useFields(
    { reason: 'PRODUCT_NOT_AS_DESCRIBED', priority: 'NORMAL', description: '', confirmed: false },
    { description: minLength(10, 'اكتب وصفًا واضحًا لا يقل عن 10 أحرف') },
    { draft: draftOf(orderId) },
  )
  const evidence = useEvidence('DISPUTE_DRAFT', orderId)
  const reasons = options.reasons.length ? options.reasons : usualDisputeReasons
  const reasonCode = amongOffered(reasons, form.values.reason)

  const save = useSave(
    withEvidence(form, evidence),
    async ({ reason, description, priority, attachments, confirmed: _, ...rest }) => {
      const code = amongOffered(reasons, reason)
      const made = await sendDisputeRequest(orderId, {
        ...nothingLeft(rest),
        reasonCode: code,
        subject: disputeReasonLabel(code),
        description: description.trim(),
        priority,
        attachments,
      })
      evidence.clear()
      return made
    },
    {
      lookIn: 'قائمة نزاعاتك',
      done: 'تم فتح النزاع بنجاح',
      onDone: ({ publicId }) => go(publicId ? caseRoutes.dispute(publicId) : caseRoutes.disputes, { replace: true }),
    },
  )

  async function submit() {
    if (!form.check()) return
    const message = `سيتم فتح نزاع على الطلب ${options.orderNumber} وإبلاغ المتجر والإدارة. هل تريد المتابعة؟`
    if (await confirm({ title: 'تأكيد إرسال النزاع', message, confirmLabel: 'إرسال', cancelLabel: 'تراجع' }))
      save.submit()
  }

  return (
    <div className="grid min-w-0 grid-cols-1 gap-4">
      <SaveForm of={save}>
        <TwoStacks
          first={
            <>
              <OrderInfoCard options={options} />
              <AppPanel title="قبل فتح النزاع">
                <Bullets lines={guidelines} />
              </AppPanel>
              <AppPanel title="سبب النزاع">
                <AppRadioRows
                  label="سبب النزاع"
                  choices={reasons.map(value => ({ value, label: disputeReasonLabel(value) }))}
                  value={reasonCode}
                  onChange={reason => form.set({ reason })}
                />
              </AppPanel>
            </>
          }
          second={
            <>
              <AppPanel title="أولوية النزاع">
                <FilterChips label="أولوية النزاع" choices={priorities} {...form.field('priority')} />
              </AppPanel>
              <AppTextField
                label="اشرح المشكلة بالتفصيل"
                hint="اكتب ماذا حدث، وما المطلوب من المتجر أو الإدارة..."
                lines={5}
                {...form.field('description')}
              />
              <AppPanel stack title="الأدلة والمرفقات" subtitle="ارفع صورًا أو PDF. الملفات خاصة وتخضع للفحص الأمني.">
                <EvidenceField of={evidence} label="إضافة مرفق آمن" />
              </AppPanel>
              <AppCheckRow
                label="أقر أن المعلومات والمرفقات صحيحة وأوافق على مراجعة الإدارة للنزاع"
                {...form.toggle('confirmed')}
              />
              <div className="flex flex-wrap gap-2 *:grow">
                <AppButton
                  icon={GavelIcon}
                  label={save.busy ? 'جاري فتح النزاع...' : 'إرسال النزاع'}
                  busy={save.busy}
                  disabled={!form.values.confirmed || evidence.busy}
                  onPress={submit}
                />
                <AppCopyButton
                  named
                  outlined
                  label="نسخ ملخص النزاع"
                  text={`طلب ${options.orderNumber} - سبب النزاع: ${disputeReasonLabel(reasonCode)}`}
                />
              </div>
            </>
          }
        />
      </SaveForm>
    </div>
  )
}

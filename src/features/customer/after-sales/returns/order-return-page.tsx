import { go } from '@/core/routes/go'
import { returnOptionsQuery } from '@/data/after-sales/after-sales-queries'
import { lacksAccount } from '@/data/after-sales/case-labels'
import {
  blankReturnForm,
  chosenRefundMethod,
  type ReturnForm,
  returnObstacle,
  selectedAmount,
  sendReturnRequest,
} from '@/data/after-sales/case-requests'
import type { CustomerReturnOptionsModel } from '@/data/after-sales/return-models'
import { personalDraft } from '@/data/auth/personal-draft'
import { orderRoutes } from '@/features/customer/orders/order-routes'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { minLength, required } from '@/ui/fields/checks'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import { TwoStacks } from '../case-parts'
import { EvidenceField, useEvidence, withEvidence } from '../evidence'
import { accountHint, ItemsCard, ReasonCard, ReturnMethodCard } from './return-form-cards'
import { ActiveRequestCard, BlockedReturnCard, HeaderCard, PolicyCard, RequestTypeCard } from './return-info-cards'

export function OrderReturnPage({ id }: { id: string }) {
  const options = usePageData(returnOptionsQuery(id))
  return (
    <AppScaffold title="المرتجعات" onRefresh={options.reload}>
      <PageState of={options} errorTitle="تعذر تحميل بيانات المرتجع">
        {loaded => <ReturnRequestForm orderId={id} options={loaded} />}
      </PageState>
    </AppScaffold>
  )
}

const checksFor = (options: CustomerReturnOptionsModel) => ({
  reason: required('اختر سبب الطلب'),
  details: minLength(10, 'اكتب تفاصيل لا تقل عن 10 أحرف'),
  contactNote: (note: string, form: ReturnForm) =>
    chosenRefundMethod(options, form) === 'BANK_TRANSFER' && lacksAccount(note) && `اكتب ${accountHint}`,
})

function ReturnRequestForm({ orderId, options }: { orderId: string; options: CustomerReturnOptionsModel }) {
  const form = useFields(blankReturnForm, checksFor(options), { draft: personalDraft(`brintova.return.${orderId}`) })
  const evidence = useEvidence('RETURN_DRAFT', orderId)

  const save = useSave(
    withEvidence(form, evidence),
    async ({ attachments, ...values }) => {
      const made = await sendReturnRequest(orderId, options, values, attachments)
      evidence.clear()
      return made
    },
    {
      refusal: filled => filled && returnObstacle(options, form.values),
      lookIn: 'قائمة مرتجعاتك',
      done: made => `تم إرسال طلب الإرجاع رقم ${made.publicId}`,
      onDone: () => go(orderRoutes.detail(orderId), { replace: true }),
    },
  )

  return (
    <div className="grid min-w-0 grid-cols-1 gap-4">
      <SaveForm of={save}>
        <HeaderCard options={options} selectedAmount={selectedAmount(options, form.values)} />
        {options.activeRequest && <ActiveRequestCard request={options.activeRequest} />}
        {!options.canReturn && <BlockedReturnCard options={options} />}
        <TwoStacks
          first={
            <>
              <RequestTypeCard />
              <ItemsCard options={options} form={form} />
              <ReasonCard options={options} form={form} />
            </>
          }
          second={
            <>
              <ReturnMethodCard options={options} form={form} />
              <AppPanel
                stack
                title="صور ومرفقات"
                subtitle="ارفع صور القطعة أو ملف PDF. تُفحص الملفات وتبقى خاصة بأطراف الطلب."
              >
                <EvidenceField of={evidence} label="إضافة صورة أو PDF" />
              </AppPanel>
              <PolicyCard options={options} />
              <AppCheckRow
                label="أوافق على سياسة الإرجاع والاسترداد"
                help="سيتم فحص القطعة قبل اعتماد القرار النهائي."
                {...form.toggle('policyAccepted')}
              />
              <div className="flex flex-wrap gap-2 *:grow">
                <AppButton
                  label="إرسال طلب الإرجاع"
                  busy={save.busy}
                  disabled={!options.canReturn || evidence.busy}
                  onPress={save.submit}
                />
                <AppButton
                  outlined
                  icon={ReceiptIcon}
                  label="العودة لتفاصيل الطلب"
                  href={orderRoutes.detail(orderId)}
                />
              </div>
            </>
          }
        />
      </SaveForm>
    </div>
  )
}

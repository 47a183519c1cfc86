import { useState } from 'react'
import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { approvalCodeOf, type ProviderApplication, takesDocuments } from '@/data/onboarding/provider-application'
import { providerOnboardingController } from '@/data/onboarding/provider-onboarding-controller'
import { documentTypeLabel, documentTypes } from '@/data/organizations/verification-labels'
import {
  DocumentField,
  type DocumentValue,
  isComplete,
  noDocument,
} from '@/features/shared/verification/document-field'
import { useUpload } from '@/shell/files/use-attachments'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { statusRoute, subscriptionRoute } from '../status/provider-routes'
import { useMayApply } from '../status/use-may-apply'
import { StepForm, WizardStep } from './wizard-step'

export function ProviderDocumentsPage() {
  const mayApply = useMayApply()
  return (
    <WizardStep step="documents" title="مستندات التوثيق">
      {({ application }) =>
        application &&
        (mayApply && takesDocuments(application) ? (
          <DocumentsForm application={application} />
        ) : (
          <AppEmptyState
            title={mayApply ? 'لا توجد مستندات مطلوبة الآن' : 'يرسل مالك المنشأة مستندات التوثيق'}
            actionLabel="الانتقال إلى حالة الاعتماد"
            actionHref={statusRoute(application)}
          />
        ))
      }
    </WizardStep>
  )
}

const isBegun = ({ fileName, fileUrl }: DocumentValue) => Boolean(fileName.trim() || fileUrl.trim())
const halfFilled = (document: DocumentValue) =>
  isBegun(document) && !isComplete(document) && 'أدخل اسم المستند ورابط الملف'

const documentOf = ({ fileName, fileUrl }: DocumentValue, documentType: string) => ({
  documentType,
  fileName: fileName.trim(),
  fileUrl: fileUrl.trim(),
})

function DocumentsForm({ application }: { application: ProviderApplication }) {
  // Only the first papers are followed by the payment. Judged once: a request that is made here is still the first one when
  // an attachment has to be tried again. One without any was made here too, before the phone closed the app.
  const [isFirst] = useState(() => application.requestsCount < 2 && !application.documents.length)
  const blank = {
    notes: '',
    firstType: application.type === 'WORKSHOP' ? 'SHOP_GUARANTEE' : 'COMMERCIAL_REGISTRATION',
    first: noDocument,
    second: noDocument,
  }
  const form = useFields(
    blank,
    {
      first: (first, { second }) =>
        halfFilled(first) || (![first, second].some(isBegun) && 'أرفق مستندًا واحدًا على الأقل'),
      second: halfFilled,
    },
    { draft: personalDraft(`brintova.onboarding.documents.${application.id}`) },
  )
  const uploads = { first: useUpload(), second: useUpload() }

  async function save({ notes, firstType, first, second, ...rest }: typeof form.values) {
    const papers = {
      ...nothingLeft(rest),
      first: isComplete(first) && documentOf(first, firstType),
      second: isComplete(second) && documentOf(second, 'BANK_PROOF'),
    }
    const documents = [papers.first, papers.second].filter(one => one !== false)
    const { isNew, left, reason } = await providerOnboardingController.submitVerification(
      notes.trim() || null,
      documents,
    )
    const isLeft = (document: (typeof papers)['first']) => document && left.includes(document)
    const said = !left.length
      ? 'تم إرسال طلب التوثيق للمراجعة'
      : `${isNew ? 'تم إنشاء الطلب لكن فشل إرفاق بعض المستندات' : 'أُرفق مستند وفشل إرفاق الآخر'}: ${reason}`
    return {
      said,
      left: left.length
        ? { firstType, ...(isLeft(papers.first) && { first }), ...(isLeft(papers.second) && { second }) }
        : undefined,
    }
  }
  const next = isFirst && application.type !== 'WAREHOUSE' ? subscriptionRoute(application) : statusRoute(application)

  const isSentBack = ['REJECTED', 'DOCUMENTS_REQUIRED'].includes(approvalCodeOf(application))
  return (
    <StepForm
      form={form}
      save={save}
      next={next}
      fallback="تعذر إنشاء طلب التوثيق"
      lookIn="حالة الاعتماد"
      done={({ said }) => said}
      rest={({ left }) => left}
      onDone={({ left }) => {
        if (!left) return go(next, { replace: true })
        // The request stands, and only the papers that are left are still to be sent.
        form.refill(blank)
      }}
      submitLabel="إرسال طلب التوثيق"
      disabled={uploads.first.busy || uploads.second.busy}
    >
      {isSentBack && application.adminNote && (
        <AppNotice tone="warning">{`ملاحظة الإدارة: ${application.adminNote}`}</AppNotice>
      )}
      {application.requestsCount > 0 ? (
        <AppDropdown label="نوع المستند" choices={documentTypes} {...form.choice('firstType')} />
      ) : (
        <h2 className="font-bold">{documentTypeLabel(form.values.firstType)}</h2>
      )}
      <DocumentField
        {...form.field('first')}
        labels={{ upload: 'رفع الملف الأول', name: 'اسم الملف الأول', link: 'رابط الملف الأول' }}
        organizationId={application.id}
        upload={uploads.first}
      />
      <h2 className="font-bold">{documentTypeLabel('BANK_PROOF')}</h2>
      <DocumentField
        {...form.field('second')}
        labels={{ upload: 'رفع الملف الثاني', name: 'اسم الملف الثاني', link: 'رابط الملف الثاني' }}
        organizationId={application.id}
        upload={uploads.second}
      />
      <AppTextField
        label="ملاحظات الطلب (اختياري)"
        lines={2}
        help={isSentBack && 'إن كان الخطأ في الاسم أو العنوان أو حساب البنك، فاكتب الصحيح هنا لتعدّله الإدارة.'}
        {...form.field('notes')}
      />
    </StepForm>
  )
}

import { useState } from 'react'
import { personalDraft } from '@/data/auth/personal-draft'
import {
  approvalCodeOf,
  hasOpenRequest,
  type ProviderApplication,
  takesDocuments,
} from '@/data/onboarding/provider-application'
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

function DocumentsForm({ application }: { application: ProviderApplication }) {
  // Judged once: a request that is made here is still the first one when an attachment has to be tried again.
  const [isAddition] = useState(() => hasOpenRequest(application))
  const form = useFields(
    {
      notes: '',
      firstType: application.type === 'WORKSHOP' ? 'SHOP_GUARANTEE' : 'COMMERCIAL_REGISTRATION',
      first: noDocument,
      second: noDocument,
    },
    {
      first: (first, { second }) =>
        halfFilled(first) || (![first, second].some(isBegun) && 'أرفق مستندًا واحدًا على الأقل'),
      second: halfFilled,
    },
    { draft: personalDraft(`brintova.onboarding.documents.${application.id}`) },
  )
  const uploads = { first: useUpload(), second: useUpload() }

  const save = ({ notes, firstType, first, second }: typeof form.values) =>
    providerOnboardingController.submitVerification(
      notes.trim() || null,
      [
        { ...first, documentType: firstType },
        { ...second, documentType: 'BANK_PROOF' },
      ]
        .filter(isComplete)
        .map(({ documentType, fileName, fileUrl }) => ({
          documentType,
          fileName: fileName.trim(),
          fileUrl: fileUrl.trim(),
        })),
    )

  const isSentBack = ['REJECTED', 'DOCUMENTS_REQUIRED'].includes(approvalCodeOf(application))
  return (
    <StepForm
      form={form}
      save={save}
      next={isAddition || application.type === 'WAREHOUSE' ? statusRoute(application) : subscriptionRoute(application)}
      fallback="تعذر إنشاء طلب التوثيق"
      done="تم إرسال طلب التوثيق للمراجعة"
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
      <AppTextField label="ملاحظات الطلب (اختياري)" lines={2} {...form.field('notes')} />
    </StepForm>
  )
}

import { counted } from '@/core/format/counted'
import { nothingLeft } from '@/core/http/body'
import { personalDraft } from '@/data/auth/personal-draft'
import { merchantVerificationRepository } from '@/data/merchant/verification/verification-repository'
import type { MerchantVerificationRequestModel } from '@/data/merchant/verification/verification-request'
import {
  friendlyError,
  submitDisabledReason,
  takesMoreDocuments,
  type VerificationBundle,
} from '@/data/merchant/verification/verification-rules'
import { documentTypeLabel, documentTypes } from '@/data/organizations/verification-labels'
import { DocumentField, isComplete, noDocument } from '@/features/shared/verification/document-field'
import { FileCard } from '@/shell/files/file-card'
import { useUpload } from '@/shell/files/use-attachments'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'

const onFail = (message: string, error: unknown) => showSnack(friendlyError(message, error), { tone: 'danger' })

const noNotes = { notes: '' }

export function SubmitPanel({ bundle }: { bundle: VerificationBundle }) {
  const form = useFields(noNotes)
  const reason = submitDisabledReason(bundle)
  const send = ({ notes, ...rest }: typeof form.values) =>
    merchantVerificationRepository.submitVerificationRequest({ ...nothingLeft(rest), notes })
  const submit = useSave(form, send, {
    done: 'تم إرسال طلب التوثيق للمراجعة',
    lookIn: 'حالة الاعتماد',
    onDone: () => form.refill(noNotes),
    onFail,
  })
  return (
    <AppPanel
      title="إرسال طلب الاعتماد"
      subtitle="بعد الإرسال ستراجع الإدارة بيانات المتجر والمستندات المرفوعة، وستظهر النتيجة في هذه الصفحة."
      stack
    >
      {reason && (
        // The store's own pages are closed until it is approved; the wizard is where the rest can be filled in.
        <AppNotice tone="warning" actionLabel="استكمال البيانات" actionHref="/provider-onboarding/status">
          <b className="block">لا يمكن الإرسال الآن</b>
          {reason}
        </AppNotice>
      )}
      <SaveForm of={submit}>
        <AppTextField
          label="ملاحظات للإدارة"
          hint="مثال: تم تحديث بيانات المتجر وإرفاق المستندات المطلوبة"
          lines={3}
          {...form.field('notes')}
        />
      </SaveForm>
      <AppButton
        label={submit.busy ? 'جارٍ الإرسال...' : 'إرسال طلب الاعتماد'}
        busy={submit.busy}
        onPress={reason ? undefined : submit.submit}
        className="sm:justify-self-start"
      />
    </AppPanel>
  )
}

interface DocumentsPanelProps {
  bundle: VerificationBundle
  request: MerchantVerificationRequestModel
}

export function DocumentsPanel({ bundle, request }: DocumentsPanelProps) {
  const { documents } = request
  return (
    <AppPanel
      title="مستندات الاعتماد"
      trailing={<AppCardStatus tone="primary" label={counted(documents.length, 'مستند', 'مستندات')} />}
      stack
    >
      {documents.length === 0 && (
        <AppNotice tone="warning">
          <b className="block">لا توجد مستندات مرفوعة</b>
          أضف المستندات الأساسية مثل السجل التجاري وهوية المالك وإثبات الحساب البنكي.
        </AppNotice>
      )}
      {documents.map(({ id, documentType, fileName, fileUrl, mimeType, notes }) => (
        <FileCard
          key={id || fileUrl}
          file={{ url: fileUrl, fileName, mimeType }}
          title={fileName || 'مستند بدون اسم'}
          note={documentTypeLabel(documentType) + (notes && ` • ملاحظة: ${notes}`)}
        />
      ))}
      {takesMoreDocuments(bundle) && <NewDocument organizationId={bundle.organization.id} requestId={request.id} />}
    </AppPanel>
  )
}

const blankDocument = { document: noDocument, notes: '' }

function NewDocument({ organizationId, requestId }: { organizationId: string; requestId: string }) {
  const form = useFields(
    { documentType: 'COMMERCIAL_REGISTRATION', ...blankDocument },
    { document: document => !isComplete(document) && 'أدخل اسم المستند ورابط الملف' },
    { draft: personalDraft(`brintova.verification.${requestId}`) },
  )
  const upload = useUpload()
  const add = useSave(
    form,
    ({ documentType, document: { fileName, fileUrl }, notes, ...rest }) =>
      merchantVerificationRepository.addVerificationDocument({
        ...nothingLeft(rest),
        ...{ requestId, documentType, fileName, fileUrl, notes },
      }),
    {
      done: 'تمت إضافة المستند بنجاح',
      lookIn: 'قائمة المستندات',
      onDone: () => form.refill(blankDocument),
      onFail,
    },
  )
  return (
    <>
      <h3 className="border-t border-line pt-4 font-bold">إضافة مستند جديد</h3>
      <SaveForm of={add}>
        <AppDropdown label="نوع المستند" choices={documentTypes} {...form.choice('documentType')} />
        <DocumentField
          {...form.field('document')}
          labels={{ upload: 'رفع الملف', name: 'اسم الملف', link: 'رابط الملف' }}
          organizationId={organizationId}
          upload={upload}
        />
        <AppTextField
          label="ملاحظات المستند"
          help="إن كان بدل مستند أُرسل خطأ فاكتب ذلك هنا."
          lines={2}
          {...form.field('notes')}
        />
      </SaveForm>
      <AppButton
        label={add.busy ? 'جارٍ إضافة المستند...' : 'إضافة المستند'}
        busy={add.busy}
        onPress={upload.busy ? undefined : add.submit}
      />
    </>
  )
}

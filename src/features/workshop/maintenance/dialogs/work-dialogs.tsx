import { nothingLeft } from '@/core/http/body'
import { maintenanceOrdersRepository as repository } from '@/data/maintenance/orders/maintenance-repository'
import { useUpload } from '@/shell/files/use-attachments'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { idsOf, type Photo, PhotosField } from './photos-field'
import { type StepProps, useStep } from './step'

const noPhotos: Photo[] = []

const findings = {
  inspection: { title: 'الفحص الأولي', label: 'نتائج الفحص والملاحظات', done: 'تم حفظ الفحص الأولي' },
  diagnosis: { title: 'التشخيص', label: 'التشخيص الفني التفصيلي', done: 'تم حفظ التشخيص' },
}

function FindingDialog({ step, text, ...props }: StepProps & { step: keyof typeof findings; text: string }) {
  const { label, ...texts } = findings[step]
  const upload = useUpload()
  const form = useStep(props, step, { text, photos: noPhotos }, { text: required() })
  return (
    <FormDialog
      {...texts}
      submitLabel="تأكيد"
      cancelLabel="تراجع"
      form={form}
      disabled={upload.busy}
      send={({ text, photos, ...rest }) =>
        props.write(at => repository[step](at, { ...nothingLeft(rest), text, photos: idsOf(photos) }))
      }
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      <AppTextField label={label} lines={5} {...form.field('text')} />
      <PhotosField order={props.order} upload={upload} {...form.field('photos')} />
    </FormDialog>
  )
}

export const InspectionDialog = (props: StepProps) => (
  <FindingDialog {...props} step="inspection" text={props.order.initialInspection} />
)

export const DiagnosisDialog = (props: StepProps) => (
  <FindingDialog {...props} step="diagnosis" text={props.order.diagnosis} />
)

export function ProgressDialog(props: StepProps) {
  const form = useStep(props, 'progress', { note: '' }, { note: required() })
  return (
    <FormDialog
      kind="dialog"
      title="تحديث التنفيذ"
      submitLabel="تأكيد"
      cancelLabel="تراجع"
      form={form}
      send={({ note }) => props.write(at => repository.progress(at, note))}
      done="تم تسجيل تقدم العمل"
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      <AppTextField label="ما الذي تم إنجازه؟" lines={4} autoFocus {...form.field('note')} />
    </FormDialog>
  )
}

export function AfterMediaDialog(props: StepProps) {
  const upload = useUpload()
  const form = useStep(
    props,
    'media',
    { photos: noPhotos, caption: '' },
    { photos: required('أضف صورة واحدة على الأقل') },
  )
  return (
    <FormDialog
      title="صور ما بعد الصيانة"
      submitLabel="تأكيد"
      cancelLabel="تراجع"
      form={form}
      disabled={upload.busy}
      send={({ photos, caption, ...rest }) =>
        props.write(at => repository.addMedia(at, { ...nothingLeft(rest), photos: idsOf(photos), caption }))
      }
      done="تمت إضافة صور ما بعد الصيانة"
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      <PhotosField order={props.order} upload={upload} {...form.field('photos')} />
      <AppTextField label="وصف اختياري" lines={2} {...form.field('caption')} />
    </FormDialog>
  )
}

const results = [
  { value: 'PASSED', label: 'ناجح' },
  { value: 'FAILED', label: 'فشل' },
  { value: 'REQUIRES_REWORK', label: 'يحتاج إعادة عمل' },
]

export function QualityDialog(props: StepProps) {
  const upload = useUpload()
  const form = useStep(
    props,
    'quality',
    { result: 'PASSED', test: '', notes: '', photos: noPhotos },
    { test: required() },
  )
  return (
    <FormDialog
      title="الاختبار وفحص الجودة"
      cancelLabel="تراجع"
      form={form}
      disabled={upload.busy}
      send={({ result, test, notes, photos, ...rest }) => {
        const check = { ...nothingLeft(rest), result, test, notes, photos: idsOf(photos) }
        return props.write(at => repository.qualityCheck(at, check))
      }}
      done={form.values.result === 'PASSED' ? 'نجح فحص الجودة' : 'تمت إعادة الأمر للتنفيذ'}
      lookIn="أمر الصيانة"
      answer={props.answer}
    >
      <AppDropdown label="النتيجة" choices={results} {...form.choice('result')} />
      <AppTextField label="نتائج الاختبار" lines={4} {...form.field('test')} />
      <AppTextField label="ملاحظات الجودة" lines={3} {...form.field('notes')} />
      <PhotosField order={props.order} upload={upload} {...form.field('photos')} />
    </FormDialog>
  )
}

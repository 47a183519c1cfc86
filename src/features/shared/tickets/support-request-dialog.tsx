import { personalDraft } from '@/data/auth/personal-draft'
import { type SupportRequest, supportRepository } from '@/data/support/support-repository'
import { FormDialog } from '@/shell/forms/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

const kinds = {
  ticket: {
    title: 'إنشاء تذكرة',
    subject: 'عنوان التذكرة',
    description: 'وصف المشكلة',
    done: 'تم إنشاء تذكرة الدعم',
    create: (request: SupportRequest) => supportRepository.createTicket(request),
  },
  complaint: {
    title: 'إنشاء شكوى',
    subject: 'عنوان الشكوى',
    description: 'وصف الشكوى',
    done: 'تم إنشاء الشكوى',
    create: (request: SupportRequest) => supportRepository.createComplaint(request),
  },
}

export function SupportRequestDialog({ kind, answer }: { kind: keyof typeof kinds } & Asked<true>) {
  const { title, subject, description, done, create } = kinds[kind]
  const form = useFields(
    { subject: '', description: '' },
    { subject: required(), description: required() },
    { draft: personalDraft(`brintova.new-${kind}`) },
  )
  const send = (typed: SupportRequest) =>
    create({ subject: typed.subject.trim(), description: typed.description.trim() })
  return (
    <FormDialog title={title} form={form} send={send} submitLabel={title} done={done} answer={answer}>
      <AppTextField label={subject} {...form.field('subject')} />
      <AppTextField label={description} lines={4} {...form.field('description')} />
    </FormDialog>
  )
}

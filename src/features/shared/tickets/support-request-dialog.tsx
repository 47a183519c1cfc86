import { nothingLeft } from '@/core/http/body'
import { personalDraft } from '@/data/auth/personal-draft'
import { supportRepository as repository, type SupportRequest } from '@/data/support/support-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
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
    lookIn: 'قائمة تذاكرك',
    create: (request: SupportRequest) => repository.createTicket(request),
  },
  complaint: {
    title: 'إنشاء شكوى',
    subject: 'عنوان الشكوى',
    description: 'وصف الشكوى',
    done: 'تم إنشاء الشكوى',
    lookIn: 'قائمة شكاواك',
    create: (request: SupportRequest) => repository.createComplaint(request),
  },
}

export function SupportRequestDialog({ kind, answer }: { kind: keyof typeof kinds } & Asked<true>) {
  const { title, subject, description, done, lookIn, create } = kinds[kind]
  const form = useFields(
    { subject: '', description: '' },
    { subject: required(), description: required() },
    { draft: personalDraft(`brintova.new-${kind}`) },
  )
  return (
    <FormDialog
      title={title}
      form={form}
      send={({ subject, description, ...rest }) =>
        create({ ...nothingLeft(rest), subject: subject.trim(), description: description.trim() })
      }
      submitLabel={title}
      done={done}
      lookIn={lookIn}
      answer={answer}
    >
      <AppTextField label={subject} {...form.field('subject')} />
      <AppTextField label={description} lines={4} {...form.field('description')} />
    </FormDialog>
  )
}

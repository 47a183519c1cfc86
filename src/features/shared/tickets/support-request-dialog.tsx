import { useState } from 'react'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { creationDraft } from '@/data/open-tries'
import type { SupportRequest } from '@/data/support/support-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { type RequestTry, sendComplaint, sendTicket } from './send-request'

const kinds = {
  ticket: {
    title: 'إنشاء تذكرة',
    subject: 'عنوان التذكرة',
    description: 'وصف المشكلة',
    done: 'تم إنشاء تذكرة الدعم',
    sendOnce: sendTicket,
  },
  complaint: {
    title: 'إنشاء شكوى',
    subject: 'عنوان الشكوى',
    description: 'وصف الشكوى',
    done: 'تم إنشاء الشكوى',
    sendOnce: sendComplaint,
  },
}

export function SupportRequestDialog({ kind, answer }: { kind: keyof typeof kinds } & Asked<true>) {
  const { title, subject, description, done, sendOnce } = kinds[kind]
  const [draft] = useState(() => creationDraft<SupportRequest, RequestTry>(`brintova.new-${kind}`))
  const form = useFields({ subject: '', description: '' }, { subject: required(), description: required() }, { draft })
  const send = (typed: SupportRequest) =>
    sendOnce({ subject: typed.subject.trim(), description: typed.description.trim() }, draft.tries)
  return (
    <FormDialog
      title={title}
      form={form}
      send={send}
      submitLabel={title}
      done={earlierId => (earlierId ? 'وصلت تذكرتك من المحاولة السابقة، وأضفنا إليها تعديلك.' : done)}
      answer={() => answer()}
      onDone={id => (id ? go(addressOf('/customer/support-tickets/:id', { id }), { replace: true }) : answer(true))}
    >
      {draft.mayBeSaved && (
        <AppNotice tone="warning">
          ربما وصلت محاولتك السابقة، والإرسال الآن لا يكررها. لموضوع آخر اضغط «إلغاء» أولًا.
        </AppNotice>
      )}
      <AppTextField label={subject} {...form.field('subject')} />
      <AppTextField label={description} lines={4} {...form.field('description')} />
    </FormDialog>
  )
}

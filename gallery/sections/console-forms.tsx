import { useState } from 'react'
import { AttachmentsField } from '@/shell/files/attachments-field'
import { FileCard } from '@/shell/files/file-card'
import { useAttachments } from '@/shell/files/use-attachments'
import { askReason } from '@/shell/saving/ask-reason'
import { FormDialog } from '@/shell/saving/form-dialog'
import { AppButton } from '@/ui/buttons/app-button'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { minLength, mobile, number, optional, required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { longText, nothing, Piece, Row, States, wait } from './frame'

const cities = [
  { value: 'sanaa', label: 'صنعاء' },
  { value: 'aden', label: 'عدن' },
]

async function save({ name }: { name: string }) {
  await wait(400)
  if (name === 'الرئيسي') throw new Error('يوجد فرع بهذا الاسم')
}

function BranchForm({ answer }: Asked<true>) {
  const form = useFields(
    { name: '', phone: '', city: 'zabid', fee: '1500', active: true },
    { name: required('أدخل اسم الفرع'), phone: optional(mobile()), fee: number({ min: 0, whole: true }) },
  )
  return (
    <FormDialog wide title="إضافة فرع" form={form} send={save} done="تم حفظ الفرع" answer={answer}>
      <AppTextField label="اسم الفرع" help="الخادم يرفض الاسم: الرئيسي" {...form.field('name')} />
      <AppTextField label="الجوال" keyboard="phone" {...form.field('phone')} />
      <AppDropdown label="المدينة" choices={cities} heldLabel="زبيد (موقوفة)" {...form.choice('city')} />
      <AppTextField label="رسوم التوصيل" keyboard="number" {...form.field('fee')} />
      <AppSwitchRow label="يستقبل الطلبات" {...form.toggle('active')} />
    </FormDialog>
  )
}

const reject = () =>
  askReason({
    title: 'رفض الطلب',
    message: 'يصل السبب إلى العميل.',
    required: true,
    check: minLength(5),
    danger: true,
    submitLabel: 'رفض',
    send: () => wait(400),
    done: 'تم رفض الطلب',
  })

export function ConsoleForms() {
  const [said, setSaid] = useState('')
  const evidence = useAttachments({ purpose: 'DISPUTE_EVIDENCE', resourceType: 'RETURN_DRAFT' }, 6)
  return (
    <>
      <Piece name="FormDialog, useFields, askReason">
        <Row>
          <AppButton label="إضافة فرع" onPress={async () => setSaid(String(await ask(BranchForm, {})))} />
          <AppButton label="رفض الطلب" outlined onPress={async () => setSaid(String(await reject()))} />
          <output>{said}</output>
        </Row>
      </Piece>
      <Piece name="FileCard, useAttachments, AttachmentsField">
        <States>
          <FileCard title="السجل التجاري" note="2026/03/07" file={{ id: '1', fileName: 'scan.pdf' }} />
          <FileCard file={{ id: '2', fileName: `${longText}.jpg`, sizeBytes: 245_000 }} onRemove={nothing} />
          <FileCard file={{}} />
          <FileCard picture file={{ url: 'assets/../icon-512.png', fileName: 'receipt.png' }} />
          <AttachmentsField of={evidence} label="إرفاق صورة أو PDF" />
        </States>
      </Piece>
    </>
  )
}

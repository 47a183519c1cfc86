import { useState } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { askText } from '@/ui/dialogs/ask-text'
import { choose } from '@/ui/dialogs/choose'
import { confirm, confirmLogout } from '@/ui/dialogs/confirm'
import { AppDateField } from '@/ui/fields/app-date-field'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import EditIcon from '~icons/material-symbols/edit-outline-rounded'
import { longText, Piece, Row } from './frame'

function AskDay({ answer }: Asked<string>) {
  const [day, setDay] = useState('')
  return (
    <AppDialog
      title="اختر يوم الموعد"
      onDismiss={() => answer()}
      onSubmit={() => answer(day)}
      actions={<AppButton type="submit" label="التالي" disabled={!day} />}
    >
      <AppDateField label="اليوم" value={day} onChange={setDay} />
    </AppDialog>
  )
}

function LongPage({ answer }: Asked<string>) {
  return (
    <AppDialog
      kind="page"
      title={longText}
      onDismiss={() => answer()}
      actions={
        <AppButton
          label="حذف"
          tone="danger"
          onPress={async () =>
            (await confirm({ title: 'حذف؟', message: 'لا رجعة بعد ذلك.', danger: true })) && answer('حُذف')
          }
        />
      }
    >
      {Array.from({ length: 30 }, (_, line) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: all alike
        <p key={line}>{longText}</p>
      ))}
    </AppDialog>
  )
}

export function Dialogs() {
  const [said, setSaid] = useState('')
  const tell = (question: () => Promise<unknown>) => async () => setSaid(String((await question()) ?? 'لا شيء'))

  const chain = async () => {
    const day = await ask(AskDay, {})
    if (!day) return
    const reason = await askText({
      title: 'سبب التأجيل',
      label: 'السبب',
      lines: 3,
      check: text => !text && 'اكتب السبب',
    })
    if (reason === undefined) return
    const sure = await confirm({ title: 'تأجيل الموعد', message: `إلى ${day}: ${reason}` })
    return `${day} ${reason} ${sure}`
  }

  return (
    <Piece name="ask, confirm, askText, choose, AppDialog">
      <Row>
        <AppButton label="تأكيد" onPress={tell(() => confirm({ title: 'إرسال الطلب', message: longText }))} />
        <AppButton label="تسجيل الخروج" outlined onPress={tell(confirmLogout)} />
        <AppButton
          label="قائمة"
          outlined
          onPress={tell(() =>
            choose({
              title: 'خدمة تغيير الزيت',
              options: [
                { value: 'edit', label: 'تعديل', icon: EditIcon },
                { value: 'archive', label: 'حذف / أرشفة', icon: DeleteIcon, danger: true },
              ],
            }),
          )}
        />
        <AppButton label="سلسلة أسئلة" outlined onPress={tell(chain)} />
        <AppButton label="صفحة كاملة" outlined onPress={tell(() => ask(LongPage, {}))} />
      </Row>
      <p>
        الجواب: <output>{said}</output>
      </p>
    </Piece>
  )
}

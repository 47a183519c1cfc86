import { useState } from 'react'
import { toDate } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import { formatDate } from '@/core/time/time'
import { ordersRepository } from '@/data/orders/orders-repository'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppTextField } from '@/ui/fields/app-text-field'

const day = 86_400_000
/** Local time, and no zone: the store and the driver are where the customer is. */
const withoutZone = (date: Date) =>
  `${formatDate(date, 'yyyy-MM-ddTHH:mm:ss')}.${String(date.getMilliseconds()).padStart(3, '0')}`

export const rescheduleDelivery = (orderId: string) => ask(Reschedule, { orderId })

function Reschedule({ orderId, answer }: { orderId: string } & Asked<void>) {
  const [opened] = useState(() => new Date())
  const [chosen, setChosen] = useState(() => new Date(opened.getTime() + day))
  const [note, setNote] = useState('')
  const save = useAction(
    () => ordersRepository.rescheduleShipment(orderId, { scheduledAt: withoutZone(chosen), note }),
    { done: 'تم إرسال طلب إعادة الجدولة', onDone: () => answer() },
  )
  return (
    <AppDialog
      title="إعادة جدولة التسليم"
      onDismiss={() => answer()}
      onSubmit={save.run}
      actions={
        <>
          <AppButton type="submit" label="حفظ" busy={save.busy} />
          <AppButton outlined label="إلغاء" onPress={() => answer()} />
        </>
      }
    >
      <div className="grid gap-4">
        <AppDateField
          label="اختر يوم التسليم الجديد"
          value={formatDay(chosen)}
          min={formatDay(opened)}
          max={formatDay(new Date(opened.getTime() + 30 * day))}
          onChange={picked => setChosen(toDate(picked) ?? chosen)}
        />
        <AppTextField label="ملاحظة للسائق أو المتجر" lines={3} value={note} onChange={setNote} />
      </div>
    </AppDialog>
  )
}

import { useState } from 'react'
import { nothingLeft } from '@/core/http/body'
import { toDate } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'
import { newDayNote } from '@/data/logistics/delivery-day'
import { ordersRepository } from '@/data/orders/orders-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'

const day = 86_400_000
/** Local time, and no zone: the store and the driver are where the customer is. */
const withoutZone = (date: Date) =>
  `${formatDate(date, 'yyyy-MM-ddTHH:mm:ss')}.${String(date.getMilliseconds()).padStart(3, '0')}`

export const rescheduleDelivery = (orderId: string) => ask(Reschedule, { orderId })

function Reschedule({ orderId, answer }: { orderId: string } & Asked<true>) {
  const [opened] = useState(serverNow)
  const form = useFields({ at: new Date(opened.getTime() + day), note: '' })
  const at = form.field('at')
  return (
    <FormDialog
      kind="dialog"
      title="إعادة جدولة التسليم"
      form={form}
      send={({ at, note, ...rest }) =>
        ordersRepository.rescheduleShipment(orderId, {
          ...nothingLeft(rest),
          scheduledAt: withoutZone(at),
          note: newDayNote(formatDay(at), note),
        })
      }
      done="تم إرسال طلب إعادة الجدولة"
      lookIn="تتبع الطلب"
      answer={answer}
    >
      <AppDateField
        label="اختر يوم التسليم الجديد"
        value={formatDay(at.value)}
        min={formatDay(opened)}
        max={formatDay(new Date(opened.getTime() + 30 * day))}
        onChange={picked => at.onChange(toDate(picked) ?? at.value)}
      />
      <AppTextField label="ملاحظة للسائق أو المتجر" lines={3} {...form.field('note')} />
    </FormDialog>
  )
}

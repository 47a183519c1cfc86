import { useState } from 'react'
import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDateRangeField, type DateRange } from '@/ui/fields/app-date-field'

const daysAgo = (days: number) => formatDate(new Date(serverNow().getTime() - days * 86_400_000), 'yyyy-MM-dd')

export function DateRangeDialog({ from, to, answer }: DateRange & Asked<DateRange>) {
  const [range, setRange] = useState({ from: from || daysAgo(30), to: to || daysAgo(0) })
  const year = serverNow().getFullYear()
  const isWhole = range.from !== '' && range.to !== ''
  const apply = () => isWhole && answer(range.from <= range.to ? range : { from: range.to, to: range.from })
  return (
    <AppDialog
      kind="sheet"
      title="اختر فترة التقرير"
      onDismiss={() => answer()}
      onSubmit={apply}
      actions={
        <>
          <AppButton type="submit" label="تطبيق" disabled={!isWhole} />
          <AppButton outlined label="إلغاء" onPress={() => answer()} />
        </>
      }
    >
      <AppDateRangeField value={range} onChange={setRange} min={`${year - 3}-01-01`} max={`${year + 1}-01-01`} />
    </AppDialog>
  )
}

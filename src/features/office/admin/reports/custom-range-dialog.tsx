import { useState } from 'react'
import { toDate } from '@/core/read/read'
import { formatDay } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { type AdminManagementFilters, periodOf } from '@/data/admin/reports/report-filters'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDateRangeField } from '@/ui/fields/app-date-field'

type CustomRangeProps = { filters: AdminManagementFilters } & Asked<ReturnType<typeof periodOf>>

export function CustomRangeDialog({ filters, answer }: CustomRangeProps) {
  const now = serverNow()
  const [min, max] = [`${now.getFullYear() - 5}-01-01`, `${now.getFullYear() + 1}-12-31`]
  const [range, setRange] = useState({
    from: formatDay(filters.dateFrom ?? new Date(now.getFullYear(), now.getMonth(), 1)),
    to: formatDay(filters.dateTo ?? now),
  })
  const [from, to] = [toDate(range.from), toDate(range.to)]
  const period = from && to && from <= to && range.from >= min && range.to <= max ? periodOf(from, to) : null

  return (
    <AppDialog
      title="اختر الفترة المخصصة"
      onDismiss={() => answer()}
      onSubmit={() => period && answer(period)}
      actions={
        <>
          <AppButton type="submit" label="تطبيق" disabled={!period} />
          <AppButton label="إلغاء" outlined onPress={() => answer()} />
        </>
      }
    >
      <AppDateRangeField
        value={range}
        onChange={setRange}
        min={min}
        max={max}
        error={period ? undefined : 'تحقق من تاريخي البداية والنهاية.'}
      />
    </AppDialog>
  )
}

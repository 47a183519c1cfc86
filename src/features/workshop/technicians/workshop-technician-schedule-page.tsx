import { useLayoutEffect } from 'react'
import { hasSoundHours } from '@/core/time/week-hours'
import { technicianScheduleQuery, techniciansQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository as repository } from '@/data/workshop/operations/operations-repository'
import { breakError, capacityError, type WorkDay } from '@/data/workshop/operations/technician'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTimeField, WeekHoursField } from '@/ui/field-groups/week-hours-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { type Fields, useFields } from '@/ui/fields/use-fields'
import SaveIcon from '~icons/material-symbols/save-outline-rounded'
import { byDay, isShutOut, onEachDay, weekField } from '../week-fields'

const hoursError = 'تحقق من بداية ونهاية ساعات العمل.'

const checks = onEachDay(
  (day: WorkDay) => !day.isClosed && (hasSoundHours(day) ? (capacityError(day) ?? breakError(day)) : hoursError),
)

export function WorkshopTechnicianSchedulePage({ technicianId }: { technicianId: string }) {
  const schedule = usePageData(technicianScheduleQuery(technicianId))
  const name = usePageData(techniciansQuery()).data?.find(one => one.id === technicianId)?.name
  const form = useFields(byDay(schedule.data ?? []), checks)
  const send = (values: typeof form.values, changes: typeof form.changes) =>
    repository.saveTechnicianSchedule(technicianId, Object.values(values), Object.keys(changes).map(Number))
  const save = useSave(form, send, { done: 'تم حفظ جدول الفني والاستراحات', lookIn: 'الجدول' })

  const isLeftAlone = isShutOut(schedule.data ?? [], Object.values(form.values))

  // biome-ignore lint/correctness/useExhaustiveDependencies: the form is a new object at every draw
  useLayoutEffect(() => schedule.data && form.refill(byDay(schedule.data)), [schedule.data])

  return (
    <DashboardShell
      title="جدول الفني"
      subtitle="ساعات العمل والاستراحة والطاقة اليومية لكل يوم"
      footer={
        <div className="grid w-full gap-3">
          {form.changed && (
            <BookingsAhead
              where={one => one.technician.id === technicianId && isLeftAlone(one)}
              title="حجوزات قادمة باسمه خارج وقته الجديد"
              advice="جهّز لها فنيًا آخر، أو انقلها من «الحجوزات»."
            />
          )}
          <AppButton
            wide
            icon={SaveIcon}
            label="حفظ"
            className="sm:max-w-xs"
            busy={save.busy}
            onPress={schedule.data && save.submit}
          />
        </div>
      }
    >
      <PageState of={schedule} errorTitle="تعذر تحميل البيانات">
        {() => (
          <SaveForm of={save}>
            <WeekPanel name={name} form={form} />
          </SaveForm>
        )}
      </PageState>
    </DashboardShell>
  )
}

function WeekPanel({ name, form }: { name?: string; form: Fields<Record<number, WorkDay>> }) {
  const { error, ...field } = weekField(form)
  return (
    <AppPanel title={name ?? 'الفني'} className="max-w-3xl">
      <WeekHoursField
        {...field}
        error={error && hoursError}
        labels={{ opens: 'بداية العمل', closes: 'نهاية العمل', closed: 'إجازة أسبوعية' }}
        more={(day, change) => (
          <>
            <AppTimeField
              label="بداية الاستراحة"
              value={day.breakStart}
              onChange={breakStart => change({ breakStart })}
            />
            <AppTimeField
              label="نهاية الاستراحة"
              value={day.breakEnd}
              onChange={breakEnd => change({ breakEnd })}
              error={error && breakError(day)}
            />
            <AppTextField
              label="الطاقة اليومية"
              keyboard="number"
              value={day.capacity}
              onChange={capacity => change({ capacity })}
              error={error && capacityError(day)}
            />
            {(day.breakStart || day.breakEnd) && (
              <AppButton
                tone="ghost"
                label="بدون استراحة"
                className="self-end"
                onPress={() => change({ breakStart: '', breakEnd: '' })}
              />
            )}
          </>
        )}
      />
    </AppPanel>
  )
}

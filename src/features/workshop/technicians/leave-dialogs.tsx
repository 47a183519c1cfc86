import { nothingLeft } from '@/core/http/body'
import { addDays, adenDay } from '@/core/time/aden-time'
import { personalDraft } from '@/data/auth/personal-draft'
import { technicianLeavesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { Named } from '@/data/workshop/operations/readers'
import { isCancellable, leaveTypes } from '@/data/workshop/operations/technician'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDateRangeField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { Joined } from '@/ui/text/joined'
import AddIcon from '~icons/material-symbols/add-rounded'
import { WorkOf } from './work-of'

export function LeaveDialog({ technicianId, answer }: { technicianId: string } & Asked<true>) {
  const today = adenDay()
  const form = useFields(
    { leaveType: 'ANNUAL', days: { from: '', to: '' }, reason: '' },
    { days: ({ from, to }) => (from < today || to < from) && 'حدد بداية ونهاية صحيحتين' },
    { draft: personalDraft(`brintova.new-leave.${technicianId}`) },
  )
  const { from, to } = form.values.days
  const send = ({ leaveType, days, reason, ...rest }: typeof form.values) =>
    workshopOperationsRepository.createTechnicianLeave(technicianId, {
      ...nothingLeft(rest),
      startsAt: `${days.from}T00:00:00.000`,
      endsAt: `${days.to}T23:59:00.000`,
      leaveType,
      reason: reason.trim(),
    })
  return (
    <FormDialog
      title="تسجيل إجازة"
      form={form}
      send={send}
      done="تم تسجيل الإجازة"
      lookIn="سجل الإجازات"
      answer={answer}
    >
      <AppDropdown label="نوع الإجازة" choices={leaveTypes} {...form.choice('leaveType')} />
      <AppDateRangeField
        fromLabel="تاريخ البداية"
        toLabel="تاريخ النهاية"
        min={today}
        max={addDays(today, 730)}
        {...form.field('days')}
      />
      {from >= today && to >= from && <WorkOf technicianId={technicianId} from={from} to={to} />}
      <AppTextField label="السبب" lines={2} {...form.field('reason')} />
    </FormDialog>
  )
}

interface TechnicianLeavesDialogProps extends Asked<true> {
  technician: Named
  mayChange: boolean
}

export function TechnicianLeavesDialog({ technician, mayChange, answer }: TechnicianLeavesDialogProps) {
  const leaves = usePageData(technicianLeavesQuery(technician.id))
  const cancel = useAction((id: string) => workshopOperationsRepository.cancelTechnicianLeave(technician.id, id))

  async function confirmCancelling(id: string) {
    const sure = await confirm({
      title: 'إلغاء الإجازة',
      message: 'سيتم إلغاء هذه الإجازة وإعادة الفني للتوفر وفق جدوله الأسبوعي.',
      confirmLabel: 'إلغاء الإجازة',
      cancelLabel: 'رجوع',
      danger: true,
    })
    if (sure) await cancel.run(id)
  }

  return (
    <AppDialog
      kind="sheet"
      title={`إجازات ${technician.name}`}
      onDismiss={() => answer()}
      actions={
        <>
          {mayChange && (
            <AppButton
              icon={AddIcon}
              label="إضافة إجازة"
              onPress={() => ask(LeaveDialog, { technicianId: technician.id })}
            />
          )}
          <AppButton outlined label="إغلاق" onPress={() => answer()} />
        </>
      }
    >
      <PageState
        of={leaves}
        errorTitle="تعذر تحميل البيانات"
        empty={<AppEmptyState title="لا توجد إجازات مسجلة لهذا الفني." />}
      >
        {list => (
          <ul className="divide-y divide-line">
            {list.map(leave => (
              <li key={leave.id} className="flex items-center justify-between gap-3 py-3">
                <div className="min-w-0">
                  <p className="font-bold">
                    <bdi>{leave.firstDay}</bdi> ← <bdi>{leave.lastDay}</bdi>
                  </p>
                  <p className="text-sm text-muted">
                    <Joined parts={[leave.typeLabel, leave.reason || 'بدون سبب']} />
                  </p>
                </div>
                {!isCancellable(leave) && <AppCardStatus label="منتهية" />}
                {isCancellable(leave) && mayChange && (
                  <AppButton
                    small
                    outlined
                    tone="danger"
                    label="إلغاء الإجازة"
                    busy={cancel.busyWith(leave.id)}
                    onPress={() => confirmCancelling(leave.id)}
                  />
                )}
              </li>
            ))}
          </ul>
        )}
      </PageState>
    </AppDialog>
  )
}

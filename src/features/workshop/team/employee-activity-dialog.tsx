import { formatDate } from '@/core/time/time'
import { auditActionLabel, auditEntityLabel } from '@/data/organizations/audit-labels'
import type { EmployeeModel } from '@/data/organizations/models/employee'
import { employeeActivityQuery } from '@/data/organizations/organizations-queries'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTimeline } from '@/ui/layout/app-timeline'

interface EmployeeActivityDialogProps extends Asked<true> {
  workshopId: string
  employee: EmployeeModel
}

export function EmployeeActivityDialog({ workshopId, employee, answer }: EmployeeActivityDialogProps) {
  const activity = usePageData(employeeActivityQuery(workshopId, employee.id))
  return (
    <AppDialog
      kind="sheet"
      title={`نشاط ${employee.title}`}
      onDismiss={() => answer()}
      actions={<AppButton outlined label="إغلاق" onPress={() => answer()} />}
    >
      <PageState of={activity} empty={<AppEmptyState title="لا يوجد نشاط مسجل داخل نطاق هذه الورشة." />}>
        {entries => (
          <AppTimeline
            steps={entries.map(({ action, entityType, createdAt }) => ({
              title: auditActionLabel(action, 'الورشة'),
              note: auditEntityLabel(entityType, 'الورشة'),
              time: formatDate(createdAt, 'yyyy-MM-dd HH:mm'),
            }))}
          />
        )}
      </PageState>
    </AppDialog>
  )
}

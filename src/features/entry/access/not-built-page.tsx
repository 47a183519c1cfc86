import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { AppEmptyState } from '@/ui/feedback/states'
import ConstructionIcon from '~icons/material-symbols/construction-rounded'

/** Stands in for every page that is still to be built. */
export function NotBuiltPage() {
  return (
    <DashboardShell title="قريبًا">
      <AppEmptyState
        icon={ConstructionIcon}
        title="هذه الصفحة قيد البناء"
        message="لم تُبنَ هذه الصفحة بعد. يمكنك متابعة استخدام بقية التطبيق."
      />
    </DashboardShell>
  )
}

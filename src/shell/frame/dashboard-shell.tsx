import { type ReactNode, useRef } from 'react'
import { apiClient } from '@/core/http/api-client'
import { UserFacingError } from '@/core/http/api-exception'
import { AppNavigationConfig } from '@/shell/navigation/navigation-config'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppErrorState } from '@/ui/feedback/states'
import type { AppScaffoldProps } from './app-scaffold'
import { AreaFrame } from './area-frame'
import { LockedFeature } from './locked-feature'
import { useArea } from './use-area'

interface DashboardShellProps extends AppScaffoldProps {
  /** One or two lines under the title. */
  subtitle?: ReactNode
}

/** `AppScaffold` with a subtitle, for a page that a store or workshop sees only when its plan holds it. */
export function DashboardShell({
  subtitle,
  area,
  children,
  actions,
  footer,
  onRefresh,
  ...frame
}: DashboardShellProps) {
  const place = useArea(area)
  const { plan, path } = place

  // A plan that ends while somebody works on the page does not take the work away; the server has the last word.
  const opened = useRef(false)
  opened.current ||= AppNavigationConfig.isRouteInPlan(plan.data ?? null, place.area, path)
  if (opened.current) {
    return (
      <AreaFrame {...frame} place={place} actions={actions} footer={footer} onRefresh={onRefresh}>
        {subtitle && <p className="mb-3 text-sm text-muted">{subtitle}</p>}
        {children}
      </AreaFrame>
    )
  }

  const lookAgain = async () => {
    apiClient.forgetReads()
    await plan.refetch()
  }
  return (
    <AreaFrame {...frame} place={place} onRefresh={lookAgain}>
      {plan.data ? (
        <LockedFeature status={plan.data} area={place.area} />
      ) : plan.error ? (
        <AppErrorState message={UserFacingError.message(plan.error)} onRetry={lookAgain} retrying={plan.isFetching} />
      ) : (
        <AppCardSkeletonList />
      )}
    </AreaFrame>
  )
}

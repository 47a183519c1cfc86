import { type ReactNode, useRef } from 'react'
import { apiClient } from '@/core/http/api-client'
import { UserFacingError } from '@/core/http/api-exception'
import { goUp } from '@/core/routes/go'
import { AppNavigationConfig } from '@/shell/navigation/navigation-config'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppErrorState } from '@/ui/feedback/states'
import type { AppScaffoldProps } from './app-scaffold'
import { AreaFrame } from './area-frame'
import { LockedFeature } from './locked-feature'
import { useArea } from './use-area'

interface DashboardShellProps extends AppScaffoldProps {
  /** One or two lines under the title. */
  subtitle?: string
  /** Buttons with words, such as "add". They stand above the content; `actions` are the icons in the top bar. */
  toolbar?: ReactNode
  /** Stacks the children with a gap between them. */
  sections?: boolean
}

const workshopLists = [
  '/workshop/technicians',
  '/workshop/bookings',
  '/workshop/maintenance-orders',
  '/workshop/chats',
] as const

/** In a workshop "back" leads to the page's own list, or to the dashboard, wherever the person came from. */
const leaveWorkshopPage = (path: string) =>
  goUp(workshopLists.find(list => path.startsWith(`${list}/`)) ?? '/workshop/dashboard')

/**
 * The frame of a page in the console of a store, workshop, warehouse or driver. A page that the provider's plan does
 * not hold is locked, except those under /workshop: for them the plan decides only what the menu offers.
 */
export function DashboardShell({
  subtitle,
  toolbar,
  sections,
  area,
  children,
  actions,
  footer,
  onRefresh,
  ...frame
}: DashboardShellProps) {
  const place = useArea(area)
  const { plan, path } = place
  const isWorkshopPage = path.startsWith('/workshop/')

  // A plan that ends while somebody works on the page does not take the work away; the server has the last word.
  const opened = useRef(isWorkshopPage)
  opened.current ||= AppNavigationConfig.isRouteInPlan(plan.data ?? null, place.area, path)
  if (opened.current) {
    return (
      <AreaFrame
        onBack={isWorkshopPage ? () => leaveWorkshopPage(path) : undefined}
        {...frame}
        place={place}
        actions={actions}
        footer={footer}
        onRefresh={onRefresh}
      >
        {(subtitle || toolbar) && (
          <div className="mb-2 flex flex-wrap items-center justify-between gap-x-4 gap-y-2 sm:mb-3">
            {subtitle && (
              <p className="flex-[1_1_8rem] text-xs text-muted max-sm:line-clamp-1 sm:text-sm">{subtitle}</p>
            )}
            {toolbar && <div className="flex flex-wrap gap-2">{toolbar}</div>}
          </div>
        )}
        {sections ? <div className="grid grid-cols-1 gap-4">{children}</div> : children}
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
        <LockedFeature status={plan.data} area={place.area} path={path} />
      ) : plan.error ? (
        <AppErrorState message={UserFacingError.message(plan.error)} onRetry={lookAgain} retrying={plan.isFetching} />
      ) : (
        <AppCardSkeletonList />
      )}
    </AreaFrame>
  )
}

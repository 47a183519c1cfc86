import type { ReactNode } from 'react'
import { go } from '@/core/routes/go'
import { AppScaffold, type AppScaffoldProps } from '@/shell/frame/app-scaffold'

interface WorkshopScaffoldProps extends Omit<AppScaffoldProps, 'area' | 'onBack'> {
  /** One or two lines under the title. */
  subtitle?: string
  /** The page's buttons, such as "add". They stand above the content, not in the top bar. */
  actions?: ReactNode
}

const listsWithDetails = [
  '/workshop/technicians',
  '/workshop/bookings',
  '/workshop/maintenance-orders',
  '/workshop/chats',
] as const

const parentOf = (path: string) => listsWithDetails.find(list => path.startsWith(`${list}/`)) ?? '/workshop/dashboard'

/**
 * The frame of a workshop's page. The plan decides only what the menu offers, so the page is always drawn; its back
 * button leads to the page's own list, or to the dashboard, wherever the person came from.
 */
export function WorkshopScaffold({ subtitle, actions, children, ...frame }: WorkshopScaffoldProps) {
  const line = subtitle?.trim()
  return (
    <AppScaffold {...frame} area="workshop" onBack={() => go(parentOf(location.pathname), { replace: true })}>
      {(line || actions) && (
        <div className="mb-3 flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
          {line && <p className="flex-[1_1_12rem] text-sm text-muted">{line}</p>}
          {actions && <div className="flex flex-wrap gap-2">{actions}</div>}
        </div>
      )}
      {children}
    </AppScaffold>
  )
}

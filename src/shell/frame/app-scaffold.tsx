import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { AreaFrame, type FrameProps } from './area-frame'
import { useArea } from './use-area'

export interface AppScaffoldProps extends FrameProps {
  /** The area whose menus surround the page; found from the person and the address unless given. */
  area?: AppNavigationArea
}

/** The frame of nearly every page; those that a provider works on stand in `DashboardShell`. */
export function AppScaffold({ area, ...frame }: AppScaffoldProps) {
  return <AreaFrame {...frame} place={useArea(area)} />
}

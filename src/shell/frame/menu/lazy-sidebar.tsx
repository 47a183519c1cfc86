import { type ComponentProps, Suspense } from 'react'
import { lazyPart } from '@/ui/lazy'

const Sidebar = lazyPart(async () => (await import('./sidebar')).DashboardSidebar)

/** A phone shows no menu until it is asked for, so its first page does not wait for the menu's code. */
export function LazySidebar(props: ComponentProps<typeof Sidebar>) {
  return (
    <Suspense fallback={<div className={props.className} />}>
      <Sidebar {...props} />
    </Suspense>
  )
}

import { type ComponentProps, Suspense, useMemo } from 'react'
import { textsVersion } from '@/core/texts/texts'
import { lazyPart } from '@/ui/lazy'

const Sidebar = lazyPart(async () => (await import('./sidebar')).DashboardSidebar)

/** A phone shows no menu until it is asked for, so its first page does not wait for the menu's code. */
export function LazySidebar(props: ComponentProps<typeof Sidebar>) {
  const { place, className, onLeave } = props
  // biome-ignore lint/correctness/useExhaustiveDependencies: a page redraws at every letter and filter; its menu need not
  return useMemo(
    () => (
      <Suspense fallback={<div className={className} />}>
        <Sidebar {...props} />
      </Suspense>
    ),
    [place.items, place.selected, className, onLeave, textsVersion()],
  )
}

import { cx } from '@/ui/cx'

/** A grey block that keeps the place of something still on its way; `className` gives its size. */
export function AppSkeletonBox({ className }: { className?: string }) {
  return <div className={cx('animate-shimmer rounded-lg bg-sunken', className)} />
}

interface AppCardSkeletonListProps {
  count?: number
  /** Cards with a picture on top instead of a small one at the side. */
  pictures?: boolean
}

export function AppCardSkeletonList({ count = 3, pictures }: AppCardSkeletonListProps) {
  return (
    <div role="status" aria-label="جاري التحميل..." className="grid gap-4">
      {Array.from({ length: count }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the places are all alike
        <div key={index} className={cx('rounded-card border border-line bg-surface p-4', !pictures && 'flex gap-4')}>
          <AppSkeletonBox className={pictures ? 'mb-4 aspect-4/3 w-full' : 'size-16 shrink-0'} />
          <div className="flex-1 space-y-3">
            <AppSkeletonBox className="h-4 w-3/4" />
            <AppSkeletonBox className="h-3 w-1/2" />
            <AppSkeletonBox className="h-3 w-2/3" />
          </div>
        </div>
      ))}
    </div>
  )
}

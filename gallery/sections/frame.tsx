import type { ReactNode } from 'react'

/** One piece of the kit with its name in the code, in each of its states. */
export function Piece({ name, children }: { name: string; children: ReactNode }) {
  return (
    <section aria-label={name} className="space-y-3 border-t border-line py-6">
      <h3 className="text-sm text-muted" dir="ltr">
        <code>{name}</code>
      </h3>
      {children}
    </section>
  )
}

/** States side by side where there is room. */
export function States({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,20rem),1fr))] items-start gap-4">{children}</div>
  )
}

export const Row = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-3">{children}</div>
)

export const nothing = () => {}

export const longText =
  'طقم فحمات فرامل أمامية سيراميك أصلية مع حساسات التآكل لسيارة تويوتا لاندكروزر من موديل 2012 إلى 2021 بضمان سنة كاملة'

export const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

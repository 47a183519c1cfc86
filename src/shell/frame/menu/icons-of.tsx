import { type ComponentType, Suspense, type SVGProps } from 'react'
import { lazyPart } from '@/ui/lazy'

type Icon = ComponentType<SVGProps<SVGSVGElement>>

interface Named<Name> {
  name: Name
}

/** Draws the icons of a table. `loadOthers` brings what draws the names that are not in it. */
export function iconsOf<Name extends string, Other extends string = never>(
  icons: Record<Name, Icon>,
  loadOthers?: () => Promise<ComponentType<Named<Other>>>,
) {
  const OtherIcon = loadOthers && lazyPart(loadOthers)
  return ({ name }: Named<Name | Other>) => {
    const Icon: Icon | undefined = icons[name as Name]
    if (Icon) return <Icon aria-hidden />
    return (
      <Suspense fallback={<span className="block size-[1em]" />}>
        {OtherIcon && <OtherIcon name={name as Other} />}
      </Suspense>
    )
  }
}

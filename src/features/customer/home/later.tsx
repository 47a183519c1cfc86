import { Suspense } from 'react'
import type { Icon } from '@/ui/icon'
import { lazyPart } from '@/ui/lazy'

// The first offers do not wait for what stands below them.
const rest = async () => {
  await new Promise(resolve => setTimeout(resolve, 200))
  return import('./home-rest')
}
export const HomeRest = lazyPart(async () => (await rest()).HomeRest)
export const RestWithoutOffers = lazyPart(async () => (await rest()).RestWithoutOffers)
const HomeIcon = lazyPart(async () => (await rest()).HomeIcon)

/** A phone shows no icon in a banner, and a wide screen can wait for it. */
export const bannerIcon =
  (code: string): Icon =>
  look => (
    <Suspense>
      <HomeIcon code={code} {...look} />
    </Suspense>
  )

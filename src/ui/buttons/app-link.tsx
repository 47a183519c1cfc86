import type { ComponentProps, MouseEvent } from 'react'
import type { Address } from '@/core/routes/address'
import { go } from '@/core/routes/go'

interface AppLinkProps extends Omit<ComponentProps<'a'>, 'href' | 'onClick'> {
  href: Address
  /** In place of going there at once, for a link whose dialog has to close first. */
  onFollow?: () => void
}

/**
 * A real link that opens its page without loading the app again. It has no look of its own: buttons, cards, tiles and
 * rows take `href` and use it. In a sentence: `<AppLink href="/help-center" className="link">…</AppLink>`.
 */
export function AppLink({ href, onFollow, ...anchor }: AppLinkProps) {
  const follow = (event: MouseEvent) => {
    // With one of these keys the browser opens another tab or window.
    if (event.ctrlKey || event.metaKey || event.shiftKey || event.altKey) return
    event.preventDefault()
    if (onFollow) onFollow()
    else openPage(href)
  }
  return <a {...anchor} href={href} onClick={follow} />
}

/** The second press of a double one finds the address already open, and adds nothing to the history. */
export function openPage(href: Address) {
  if (new URL(href, location.href).href !== location.href) go(href)
}

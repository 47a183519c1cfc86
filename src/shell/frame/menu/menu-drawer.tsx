import { useEffect, useRef } from 'react'
import type { Asked } from '@/ui/dialogs/ask'
import { shieldLastPress } from '@/ui/dialogs/shield'
import type { Area } from '../use-area'
import { LazySidebar } from './lazy-sidebar'

/** The menu as a drawer. What was chosen runs once the drawer and its history entry are gone. */
export function MenuDrawer({ place, answer }: { place: Area } & Asked<() => void>) {
  const dialog = useRef<HTMLDialogElement>(null)
  useEffect(() => {
    dialog.current?.showModal()
    if (dialog.current) shieldLastPress(dialog.current)
  }, [])
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the platform's own Escape reaches onCancel
    <dialog
      ref={dialog}
      aria-label="القائمة"
      onCancel={event => {
        event.preventDefault()
        answer()
      }}
      onClick={event => event.target === event.currentTarget && answer()}
      className="me-auto ms-0 h-(--screen) max-h-none w-[min(19rem,86vw)] max-w-none animate-[drawer_0.2s_ease-out] bg-surface text-ink shadow-float"
    >
      <LazySidebar
        place={place}
        className="flex h-full"
        onLeave={() => new Promise<void>(resolve => answer(resolve))}
      />
    </dialog>
  )
}

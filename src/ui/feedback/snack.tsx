import { useLayoutEffect, useRef } from 'react'
import { create } from 'zustand'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

export type SnackTone = 'neutral' | 'success' | 'danger'

interface Snack {
  saidAt: number
  text: string
  tone: SnackTone
  action?: { label: string; onPress: () => void }
}

const useSnack = create<{ current: Snack | null; hosts: readonly object[] }>(() => ({ current: null, hosts: [] }))
let newest = 0

/** One short message over the top bar, above every page and dialog; a newer one takes its place. */
export function showSnack(text: string, { tone = 'neutral', action }: Partial<Pick<Snack, 'tone' | 'action'>> = {}) {
  const saidAt = performance.now()
  newest = saidAt
  const show = (current: Snack | null) => newest === saidAt && useSnack.setState({ current })
  // A dialog that closes with its work would take the message along, and it would be read out twice.
  setTimeout(show, 150, { saidAt, text, tone, action })
  setTimeout(show, Math.max(4000, text.length * 70), null)
}

const tones: Record<SnackTone, string> = {
  neutral: 'bg-ink text-page',
  success: 'border-s-6 border-brand bg-ink text-page',
  danger: 'bg-danger text-surface',
}

const raise = (message: HTMLElement | null) => message?.showPopover?.()

/**
 * Stands beside the pages and in every dialog. The topmost shows the message: what lies outside an open dialog can be
 * neither heard nor pressed.
 */
export function SnackHost() {
  const host = useRef(null)
  const snack = useSnack(({ hosts, current }) => (hosts.at(-1) === host ? current : null))

  useLayoutEffect(() => {
    useSnack.setState(({ hosts }) => ({ hosts: [...hosts, host] }))
    return () => useSnack.setState(({ hosts }) => ({ hosts: hosts.filter(one => one !== host) }))
  }, [])

  return (
    snack && (
      <div
        key={snack.saidAt}
        ref={raise}
        id="snack"
        popover="manual"
        // Only an alert is read out when it comes with its text; not again when a dialog opens below it.
        role={performance.now() - snack.saidAt < 1000 ? 'alert' : undefined}
        // Up there it hides no button of the page, and presses go through it to those of the bar.
        className="pointer-events-none fixed inset-x-0 top-0 z-50 m-0 w-full overflow-visible border-0 bg-transparent px-4 pt-[env(safe-area-inset-top)] print:hidden"
      >
        <div
          className={cx(
            'mx-auto mt-1 flex w-fit max-w-[34rem] animate-enter items-center gap-4 rounded-field px-4 py-3 font-medium shadow-float',
            tones[snack.tone],
          )}
        >
          <span className="min-w-0 whitespace-pre-line">{isolate(snack.text)}</span>
          {snack.action && (
            <button
              type="button"
              className="pointer-events-auto -my-2 min-h-11 shrink-0 font-bold underline"
              onClick={snack.action.onPress}
            >
              {snack.action.label}
            </button>
          )}
        </div>
      </div>
    )
  )
}

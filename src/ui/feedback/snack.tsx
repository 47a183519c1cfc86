import { useEffect } from 'react'
import { create } from 'zustand'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

export type SnackTone = 'neutral' | 'success' | 'danger'

interface Snack {
  id: number
  text: string
  tone: SnackTone
  action?: { label: string; onPress: () => void }
}

const useSnack = create<{ current: Snack | null }>(() => ({ current: null }))
let count = 0

/** One short message over the top bar, above every page and dialog; a newer one takes its place. */
export function showSnack(text: string, { tone = 'neutral', action }: Partial<Pick<Snack, 'tone' | 'action'>> = {}) {
  count += 1
  useSnack.setState({ current: { id: count, text, tone, action } })
}

const tones: Record<SnackTone, string> = {
  neutral: 'bg-ink text-page',
  success: 'border-s-6 border-brand bg-ink text-page',
  danger: 'bg-danger text-surface',
}

/** Shown anew, so that it lies above a dialog that opened since. */
export function raiseSnack() {
  const host = document.getElementById('snack')
  // Unlike `hidePopover()`, it never throws for one that is hidden: old browsers do.
  host?.togglePopover?.(false)
  if (useSnack.getState().current) host?.togglePopover?.(true)
}

export function SnackHost() {
  const snack = useSnack(state => state.current)

  useEffect(() => {
    if (!snack) return
    raiseSnack()
    const timer = setTimeout(
      () => useSnack.setState(now => (now.current === snack ? { current: null } : now)),
      Math.max(4000, snack.text.length * 70),
    )
    return () => clearTimeout(timer)
  }, [snack])

  return (
    <div
      id="snack"
      popover="manual"
      // Up there it hides no button of the page, and presses go through it to those of the bar.
      className="pointer-events-none fixed inset-x-0 top-0 z-50 m-0 w-full overflow-visible border-0 bg-transparent px-4 pt-[env(safe-area-inset-top)] print:hidden"
    >
      <div role="status" aria-live="polite">
        {snack && (
          <div
            key={snack.id}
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
        )}
      </div>
    </div>
  )
}

import { afterPaint } from '@/ui/after-paint'
import { reach, spotOfLastPress } from '@/ui/buttons/step-rest'

const doubleTap = 400

/**
 * For a dialog that has just opened: the second of two taps falls where the first one did, and must neither answer it
 * unread nor close it again. So nothing there can be pressed for a moment.
 */
export function shieldLastPress(dialog: HTMLElement) {
  const spot = spotOfLastPress()
  if (!spot) return
  const shield = document.createElement('div')
  // In a layer of its own, since the dialog still moves.
  shield.popover = 'manual'
  shield.className = 'fixed m-0 size-24 opacity-0'
  shield.style.inset = `${spot.clientY - reach}px auto auto ${spot.clientX - reach}px`
  let timer: ReturnType<typeof setTimeout> | undefined
  // A finger that is down when the time is up would press what lies below.
  const endLater = () => {
    clearTimeout(timer)
    timer = setTimeout(() => shield.remove(), doubleTap)
  }
  shield.addEventListener('pointerdown', endLater)
  afterPaint(endLater)
  dialog.append(shield)
  shield.showPopover?.()
}

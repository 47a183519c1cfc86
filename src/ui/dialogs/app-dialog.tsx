import { type ReactNode, useId, useLayoutEffect, useRef } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { restSteps } from '@/ui/buttons/step-rest'
import { cx } from '@/ui/cx'
import { SnackHost } from '@/ui/feedback/snack'
import { isolate } from '@/ui/text/isolate'
import CloseIcon from '~icons/material-symbols/close-rounded'
import { holdFoot } from './hold-foot'
import { usePullDown } from './pull-down'
import { shieldLastPress } from './shield'

interface AppDialogProps {
  title: ReactNode
  /** Above the content. It is read out with the title, because the focus goes past it to a field or button. */
  text?: ReactNode
  /** Called on Escape, on a tap outside, when a sheet is pulled down, and by the close button; without it, none of these closes. */
  onDismiss?: () => void
  children?: ReactNode
  /** Buttons that stay in sight below the content; the main one first. */
  actions?: ReactNode
  /** `dialog` asks one thing in the middle; `sheet` comes up from the lower edge on a phone; `page` fills the screen. */
  kind?: 'dialog' | 'sheet' | 'page'
  /** With an action the dialog is a form: Enter sends it, and its fields are checked first. */
  onSubmit?: () => void
  wide?: boolean
  /** On a wide screen a sheet opens beside this button, and what it belongs to stays in sight. */
  beside?: Element
  /** Hides the dialog at once, before it closes. */
  unseen?: boolean
}

const kinds = {
  dialog: 'm-auto w-[min(30rem,calc(100vw-32px))] animate-enter rounded-card',
  sheet:
    'mx-auto mt-auto mb-0 w-full max-w-[38rem] animate-rise rounded-t-[1.5rem] sm:m-auto sm:animate-enter sm:rounded-card',
  page: 'm-0 size-full max-h-none max-w-none animate-enter sm:m-auto sm:size-[min(90vh,60rem)] sm:rounded-card',
}

const besideButton =
  'sm:inset-auto sm:top-(--at-top) sm:left-(--at-left) sm:m-0 sm:w-80 sm:border sm:border-line sm:backdrop:bg-transparent'

/** Below the button, or above it where there is no room. */
function place(dialog: HTMLElement, button: Element) {
  const { top, bottom, left } = button.getBoundingClientRect()
  const { offsetWidth, offsetHeight } = dialog
  const below = bottom + 4
  const hasRoom = below + offsetHeight <= innerHeight
  dialog.style.setProperty('--at-top', `${hasRoom ? below : Math.max(8, top - 4 - offsetHeight)}px`)
  dialog.style.setProperty('--at-left', `${Math.max(8, Math.min(left, innerWidth - offsetWidth - 8))}px`)
}

const canBeFocused = 'a[href], button, input, select, textarea, summary, [tabindex]'

/** The arrow keys scroll what has the focus, so a long text without a single field or button takes it itself. */
function letKeyboardScroll(content: HTMLElement | null) {
  if (!content) return
  const isOnlyText = !content.querySelector(canBeFocused)
  if (isOnlyText && content.scrollHeight > content.clientHeight) content.tabIndex = 0
  else content.removeAttribute('tabindex')
}

/** What appears beside the buttons takes room from the fields, and must not hide the one in use. */
function keepFieldInSight(content: HTMLElement) {
  let height = 0
  const watching = new ResizeObserver(() => {
    const field = document.activeElement
    if (content.clientHeight < height && content.contains(field)) field?.scrollIntoView({ block: 'nearest' })
    height = content.clientHeight
  })
  watching.observe(content)
  return () => watching.disconnect()
}

export function AppDialog(props: AppDialogProps) {
  const { title, onDismiss = () => {}, children, actions, kind = 'dialog', onSubmit, wide, beside, unseen } = props
  const dialog = useRef<HTMLDialogElement>(null)
  const scrolling = useRef<HTMLDivElement>(null)
  const pressedOutside = useRef(false)
  const pullDown = usePullDown(dialog, onDismiss)
  const titleId = useId()
  const textId = useId()

  // Closed while it still stands in the page, or the focus does not return to where it was.
  useLayoutEffect(() => {
    const element = dialog.current
    element?.showModal()
    if (element) shieldLastPress(element)
    return () => {
      element?.close()
      restSteps()
    }
  }, [])
  useLayoutEffect(() => {
    if (dialog.current && beside) place(dialog.current, beside)
  }, [beside])
  useLayoutEffect(() => {
    if (dialog.current && kind === 'dialog' && !beside) return holdFoot(dialog.current)
  }, [kind, beside])
  useLayoutEffect(() => (scrolling.current ? keepFieldInSight(scrolling.current) : undefined), [])
  useLayoutEffect(() => letKeyboardScroll(scrolling.current))

  const content = (
    <>
      <header
        {...(kind === 'sheet' && pullDown)}
        className={cx(
          'relative flex items-center gap-2 border-b border-line py-2 ps-5 pe-2',
          kind === 'sheet' && 'touch-none pt-4 sm:pt-2',
        )}
      >
        {kind === 'sheet' && (
          <span className="absolute inset-x-0 top-2 mx-auto h-1 w-10 rounded-full bg-muted/40 sm:hidden" />
        )}
        <h2 id={titleId} className="min-w-0 flex-1 py-2 text-lg font-bold">
          {isolate(title)}
        </h2>
        {props.onDismiss && <AppIconButton icon={CloseIcon} label="إغلاق" onPress={onDismiss} />}
      </header>
      <div
        ref={scrolling}
        className={cx(
          'min-h-0 grow overflow-y-auto overscroll-contain scroll-py-10 p-5 -outline-offset-2',
          !actions && 'pb-[max(1.25rem,env(safe-area-inset-bottom))]',
        )}
      >
        {props.text && <div id={textId}>{props.text}</div>}
        {children}
      </div>
      {actions && (
        <footer className="flex flex-wrap items-center gap-3 border-t border-line p-4 pb-[max(1rem,env(safe-area-inset-bottom))] *:grow sm:*:min-w-28 sm:*:grow-0">
          {actions}
        </footer>
      )}
    </>
  )
  // Its height is its content's, up to the dialog's. `flex-1` would begin at 0%, which WebKit takes as no height at all.
  const column = 'flex max-h-[inherit] min-h-0 grow flex-col'

  return (
    <dialog
      ref={dialog}
      aria-labelledby={titleId}
      aria-describedby={props.text ? textId : undefined}
      // What it holds may have changed since it was drawn.
      onKeyDown={() => letKeyboardScroll(scrolling.current)}
      onCancel={event => {
        // Fields inside (file choosers, for one) send a cancel event of their own.
        if (event.target !== event.currentTarget) return
        event.preventDefault()
        onDismiss()
      }}
      // A browser closes by itself at the second Escape in a row; whether the dialog goes is for its owner to say.
      onClose={({ target, currentTarget }) => {
        if (target !== currentTarget || currentTarget.open || !currentTarget.isConnected) return
        currentTarget.showModal()
        onDismiss()
      }}
      // Text that is marked with the mouse may end outside; only a press that began there closes.
      onPointerDown={event => {
        pressedOutside.current = event.target === event.currentTarget
      }}
      onClick={event => event.target === event.currentTarget && pressedOutside.current && onDismiss()}
      className={cx(
        'max-h-[min(0.92*var(--screen),56rem)] flex-col overflow-hidden bg-surface text-ink shadow-float open:flex',
        kinds[kind],
        beside && besideButton,
        wide && 'sm:w-[min(52rem,calc(100vw-32px))] sm:max-w-none',
        unseen && 'opacity-0 backdrop:opacity-0',
      )}
    >
      {onSubmit ? (
        <form
          noValidate
          className={column}
          onSubmit={event => {
            event.preventDefault()
            onSubmit()
          }}
        >
          {content}
        </form>
      ) : (
        <div className={column}>{content}</div>
      )}
      <SnackHost />
    </dialog>
  )
}

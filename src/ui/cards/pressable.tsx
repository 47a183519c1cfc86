import { type ComponentProps, useId } from 'react'
import type { Address } from '@/core/routes/address'
import { AppLink, openPage } from '@/ui/buttons/app-link'
import { cx } from '@/ui/cx'

interface PressableProps extends Omit<ComponentProps<'div'>, 'onClick' | 'role'> {
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  /** Its accessible name; without one, its whole text is. */
  label?: string
  selected?: boolean
}

/** The link, button or field inside `event.currentTarget` that a click landed on. */
export function clickedControl(event: { nativeEvent: Event; currentTarget: Element }) {
  // The event's path, not `closest`: a button that has been drawn anew by now no longer holds the clicked element.
  const path = event.nativeEvent.composedPath()
  return path
    .slice(0, path.indexOf(event.currentTarget))
    .find(element => element instanceof Element && element.matches('a,button,input,select,textarea,label,summary'))
}

/**
 * A surface that can be pressed anywhere and still holds controls of its own, which a button must not. What people
 * with a keyboard or a screen reader meet is a real button or link that lies over the text and under those controls.
 */
export function Pressable({ onPress, href, label, selected, className, children, ...rest }: PressableProps) {
  const id = useId()
  const isPressable = Boolean(onPress || href)
  const cover = {
    'aria-label': label,
    'aria-labelledby': label ? undefined : id,
    className: 'absolute inset-0 rounded-[inherit]',
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button inside is the control; this only widens it
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys reach that button
    <div
      {...rest}
      // Its buttons say what they do, and the group to what. A card to be chosen holds none.
      {...(label && !(isPressable && selected !== undefined) && { role: 'group', 'aria-label': label })}
      id={id}
      onClick={event => {
        const control = clickedControl(event)
        if (href) {
          if (!control) openPage(href)
        } else if (!control || control === event.currentTarget.firstElementChild) onPress?.()
      }}
      className={cx('relative', isPressable && 'cursor-pointer', className)}
    >
      {href ? (
        <AppLink href={href} {...cover} />
      ) : (
        onPress && <button type="button" aria-pressed={selected} {...cover} />
      )}
      {children}
    </div>
  )
}

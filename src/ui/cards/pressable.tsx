import { type ComponentProps, useId } from 'react'
import { cx } from '@/ui/cx'

interface PressableProps extends Omit<ComponentProps<'div'>, 'onClick' | 'role'> {
  onPress?: () => void
  /** What it is called; without one, all that it says is its name. */
  label?: string
  selected?: boolean
}

const controls = 'a,button,input,select,textarea,label,summary'

/**
 * A surface that can be pressed anywhere and still holds controls of its own, which a button must not. What people
 * with a keyboard or a screen reader meet is a real button that lies over the text and under those controls.
 */
export function Pressable({ onPress, label, selected, className, children, ...rest }: PressableProps) {
  const id = useId()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button inside is the control; this only widens it
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys reach that button
    <div
      {...rest}
      {...(label && !onPress && { role: 'group', 'aria-label': label })}
      id={id}
      onClick={event => {
        // The way that the press took: a button that has drawn itself anew by now no longer holds what was pressed.
        const way = event.nativeEvent.composedPath()
        const inside = way.slice(0, way.indexOf(event.currentTarget))
        const control = inside.find(element => element instanceof Element && element.matches(controls))
        if (!control || control === event.currentTarget.firstElementChild) onPress?.()
      }}
      className={cx('relative', onPress && 'cursor-pointer', className)}
    >
      {onPress && (
        <button
          type="button"
          aria-label={label}
          aria-labelledby={label ? undefined : id}
          aria-pressed={selected}
          className="absolute inset-0 rounded-[inherit]"
        />
      )}
      {children}
    </div>
  )
}

import type { ReactNode } from 'react'
import { AppButton, type AppButtonProps } from '@/ui/buttons/app-button'

interface OneFieldFormProps extends Pick<AppButtonProps, 'label' | 'busy' | 'outlined'> {
  onSubmit: () => unknown
  children: ReactNode
}

/** A field and its button; the keyboard's own key sends it too. */
export function OneFieldForm({ onSubmit, children, ...button }: OneFieldFormProps) {
  return (
    <form
      noValidate
      className="grid grid-cols-1 gap-3"
      onSubmit={event => {
        event.preventDefault()
        onSubmit()
      }}
    >
      {children}
      <AppButton type="submit" className="sm:justify-self-end" {...button} />
    </form>
  )
}

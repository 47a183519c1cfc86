import type { ReactNode } from 'react'
import { SaveForm, type useSave } from '@/shell/saving/use-save'
import { AppButton, type AppButtonProps } from '@/ui/buttons/app-button'

interface OneFieldFormProps extends Pick<AppButtonProps, 'label' | 'outlined'> {
  of: Pick<ReturnType<typeof useSave<object, unknown>>, 'form' | 'busy' | 'submit'>
  /** In place of `label` while it is being sent. */
  busyLabel: string
  children: ReactNode
}

/** A field and its button; the keyboard's own key sends it too. */
export function OneFieldForm({ of: save, label, busyLabel, outlined, children }: OneFieldFormProps) {
  return (
    <form
      noValidate
      className="grid grid-cols-1 gap-3"
      onSubmit={event => {
        event.preventDefault()
        save.submit()
      }}
    >
      <SaveForm of={save}>{children}</SaveForm>
      <AppButton
        type="submit"
        label={save.busy ? busyLabel : label}
        busy={save.busy}
        outlined={outlined}
        className="sm:justify-self-end"
      />
    </form>
  )
}

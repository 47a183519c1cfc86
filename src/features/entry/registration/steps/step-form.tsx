import type { ReactNode } from 'react'
import { useStore } from 'zustand'
import { focusFirstError } from '@/ui/fields/use-fields'
import type { RegistrationFlow } from '../registration-flow'

interface StepFormProps {
  flow: RegistrationFlow
  title: string
  /** For a title that the page's bar already shows: only screen readers get it again. */
  titleHidden?: boolean
  text: string
  /** Runs once everything on this step is right. */
  onReady: () => void
  children: ReactNode
}

/** One step of the registration: what it is about, its fields, and the first of them that is wrong. */
export function StepForm({ flow, title, titleHidden, text, onReady, children }: StepFormProps) {
  const isSending = useStore(flow.store, state => state.busy !== null)
  return (
    <form
      noValidate
      className="grid gap-5"
      onSubmit={event => {
        event.preventDefault()
        if (flow.check()) onReady()
        else focusFirstError()
      }}
    >
      <div>
        <h2 className={titleHidden ? 'sr-only' : 'text-xl font-bold'}>{title}</h2>
        <p className="mt-1 text-muted">{text}</p>
      </div>
      <fieldset disabled={isSending} className="contents">
        {children}
      </fieldset>
    </form>
  )
}

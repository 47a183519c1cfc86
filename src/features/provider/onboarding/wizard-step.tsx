import { type ReactNode, useEffect } from 'react'
import type { Address } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { onboardingQuery } from '@/data/onboarding/onboarding-queries'
import type { ProviderOnboardingState } from '@/data/onboarding/provider-onboarding-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppLoadingState } from '@/ui/feedback/states'
import { minLength, required } from '@/ui/fields/checks'
import type { Fields } from '@/ui/fields/use-fields'

const steps = ['organization', 'branch', 'profile', 'bank-account', 'business-hours', 'documents'] as const

export const filledIn = required('الحقل مطلوب')
export const phoneNumber = minLength(9, 'رقم غير صالح')

/** Leaves the page for good: back must not lead into a step that is over. */
export function LeaveFor({ address }: { address: Address }) {
  useEffect(() => go(address, { replace: true }), [address])
  return <AppLoadingState />
}

interface WizardStepProps {
  step: (typeof steps)[number]
  title: string | ((state?: ProviderOnboardingState) => string)
  /** Where to go instead, when the step is done or cannot be taken yet. */
  leaveFor?: (state: ProviderOnboardingState) => Address | false | null
  children: (state: ProviderOnboardingState) => ReactNode
}

/** The frame of a step. It asks the server how far the person has come, so any step can be opened at any time. */
export function WizardStep({ step, title, leaveFor, children }: WizardStepProps) {
  const onboarding = usePageData(onboardingQuery(step))
  const number = steps.indexOf(step) + 1
  const progress = `الخطوة ${number} من ${steps.length}`
  return (
    <AppScaffold title={typeof title === 'string' ? title : title(onboarding.data)}>
      <div className="mx-auto grid max-w-2xl grid-cols-1 gap-4">
        <PageState of={onboarding}>
          {state => {
            const isTooEarly = !state.application && step !== 'organization'
            const address = isTooEarly ? '/provider-onboarding/type' : leaveFor?.(state)
            if (address) return <LeaveFor address={address} />
            return (
              <>
                {!state.application?.requestsCount && (
                  <div className="grid gap-1 text-sm text-muted">
                    {progress}
                    <AppProgressBar label={progress} value={(number / steps.length) * 100} />
                  </div>
                )}
                {children(state)}
              </>
            )
          }}
        </PageState>
      </div>
    </AppScaffold>
  )
}

interface StepFormProps<Values extends object, Result> {
  form: Fields<Values>
  save: (values: Values, changes: Partial<Values>) => Promise<Result>
  next: Address
  fallback: string
  done?: (result: Result) => string
  /** What did not arrive although the record stands: it stays typed. */
  rest?: (result: Result) => Partial<Values> | undefined
  /** In place of going on to `next`. */
  onDone?: (result: Result) => void
  /** Where the person can look whether it was saved. */
  lookIn?: string
  submitLabel?: string
  disabled?: boolean
  children: ReactNode
}

export function StepForm<Values extends object, Result>(props: StepFormProps<Values, Result>) {
  const { form, next, fallback, done, rest, lookIn, submitLabel = 'حفظ ومتابعة', disabled, children } = props
  const save = useSave(form, props.save, {
    ...{ fallback, done, rest, lookIn },
    onDone: props.onDone ?? (() => go(next, { replace: true })),
    onLeave: () => go('/provider-onboarding/status', { replace: true }),
  })
  return (
    <AppCard>
      <form
        noValidate
        className="grid grid-cols-1 gap-4"
        onSubmit={event => {
          event.preventDefault()
          if (!disabled) save.submit()
        }}
      >
        <SaveForm of={save}>{children}</SaveForm>
        <AppButton
          type="submit"
          label={submitLabel}
          busy={save.busy}
          disabled={disabled}
          className="sm:justify-self-start"
        />
      </form>
    </AppCard>
  )
}

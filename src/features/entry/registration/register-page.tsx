/*
 * Runs the registration form from details to the last step. One `RegistrationFlow` per mounted
 * page holds the state; the steps receive it and the page follows its store. The flow is opened at
 * the start, saved when the app is hidden and closed when the page goes. On success it calls
 * `leaveForm`, which picks the next address by account type and by whether a session came with the
 * answer.
 */
import { useEffect, useState } from 'react'
import { useSearch } from 'wouter/use-browser-location'
import { useStore } from 'zustand'
import { AppConfig } from '@/core/config'
import { go, goBack } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { tr } from '@/core/texts/texts'
import { authController } from '@/data/auth/auth-controller'
import { signInHint } from '@/data/auth/sign-in-hint'
import { appLifecycle } from '@/platform/lifecycle'
import { PageFrame } from '@/shell/frame/page-frame'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { waitWithPerson } from '@/shell/saving/waiting'
import { AppCard } from '@/ui/cards/app-card'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import type { Registration } from './registration-draft'
import { RegistrationFlow } from './registration-flow'
import { CodeStep } from './steps/code-step'
import { DetailsStep } from './steps/details-step'
import { DocumentsStep } from './steps/documents-step'
import { SubmittedStep } from './steps/submitted-step'
import { useStepsInHistory } from './use-steps-in-history'
import '@/core/texts/account-texts'

export function RegisterPage({ accountType }: { accountType: string }) {
  const query = new URLSearchParams(useSearch())
  const submitted = query.has('submitted')
  // The function form runs for the first render only, so later renders keep the flow and all that
  // was typed. A changed `accountType` does not start another.
  const [flow] = useState(() => startFlow(accountType, submitted))
  const { ready, step, accountType: chosenType } = useStore(flow.store)
  const canStepBack = useStepsInHistory(flow)

  useEffect(() => {
    const stops = [
      appLifecycle.onHidden(() => flow.save()),
      flow.store.subscribe((now, before) => now.step !== before.step && scrollTo(0, 0)),
    ]
    // Closing also saves what is still unsaved, so leaving within the typing pause loses nothing.
    return () => {
      for (const stop of stops) stop()
      flow.close()
    }
  }, [flow])

  // Nothing was sent from this device: an old link, which has nothing to tell.
  const isStale = ready && submitted && step !== 'submitted'
  // Waits for `ready`, because until the stored draft has been read the step says nothing about
  // whether an application was sent.
  useEffect(() => {
    if (isStale) go('/register', { replace: true })
  }, [isStale])

  // After submission there is no way back into the form. Before it, back goes one step while the
  // history holds one, and otherwise to the login.
  return (
    <PageFrame
      title={tr('auth.create_account')}
      onBack={step === 'submitted' ? undefined : () => (canStepBack ? history.back() : goBack('/login'))}
    >
      {ready && (
        <div className="mx-auto w-full max-w-[47.5rem] p-4 sm:p-6">
          <AppCard padding="p-4 sm:p-6">
            {step === 'details' && <DetailsStep flow={flow} next={query.get('next')} />}
            {step === 'code' && <CodeStep flow={flow} />}
            {step === 'documents' && <DocumentsStep flow={flow} />}
            {step === 'submitted' && (chosenType === 'customer' ? <AppLoadingState /> : <SubmittedStep flow={flow} />)}
          </AppCard>
        </div>
      )}
    </PageFrame>
  )
}

function startFlow(accountType: string, submitted: boolean) {
  authController.prepare()
  const flow = new RegistrationFlow({
    auth: authController,
    storage: localStorageService,
    tell: showSnack,
    wait: waitWithPerson,
    showsDevelopmentCode: AppConfig.env !== 'production',
    onAccepted: leaveForm,
  })
  // Not awaited: the page shows its frame meanwhile and the form once `ready` is set.
  flow.open(accountType, submitted)
  return flow
}

/** A provider stays for the last step, at an address that the sign-in leaves alone. A customer goes on at once. */
function leaveForm({ accountType, note }: Registration, signedIn: boolean) {
  if (accountType !== 'customer') return go(`/register?submitted=${accountType}`, { replace: true })
  // Read before `go` below changes the address, which would take `next` with it.
  const next = new URLSearchParams(location.search).get('next') || '/marketplace'
  if (signedIn && note) showSnack(note)
  if (!signedIn) {
    showSnack('تم إنشاء حسابك. سجّل الدخول للمتابعة.', { tone: 'success' })
    signInHint.set(note)
  }
  // The wish for `next` is passed on either way: to the resolver when signed in, or through the
  // login page when not. In the second case the note travels in `signInHint`.
  const page = signedIn
    ? AppRouteResolver.resolvePostAuthRoute(authController.state, { nextRoute: next })
    : AppRouteResolver.loginRouteForNext(next)
  go(page, { replace: true })
}

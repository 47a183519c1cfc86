import { useStore } from 'zustand'
import { go } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import { authController } from '@/data/auth/auth-controller'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import type { RegistrationFlow } from '../registration-flow'

const subscription = '/provider-onboarding/subscription'

export function SubmittedStep({ flow }: { flow: RegistrationFlow }) {
  const { note } = useStore(flow.store)
  const goOn = () => {
    // The server may have taken the application without opening a session.
    const isSignedIn = authController.state.status === 'authenticated'
    go(isSignedIn ? subscription : AppRouteResolver.loginRouteForNext(subscription), { replace: true })
  }
  return (
    <div className="flex flex-col items-center gap-4 py-6 text-center">
      <CheckIcon aria-hidden className="size-20 text-success" />
      <h2 className="text-xl font-bold">{tr('membership.application_submitted_title')}</h2>
      <p className="text-muted">{tr('membership.application_submitted_message')}</p>
      {note && (
        <AppNotice tone="warning" className="text-start">
          {note}
        </AppNotice>
      )}
      <AppButton wide label={tr('common.confirm')} onPress={goOn} />
    </div>
  )
}

import { useEffect, useState } from 'react'
import { checkYemeniPhone, phoneCharacters, phoneHint } from '@/core/phone/phone-field'
import { checkedAddress } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import '@/core/texts/sign-in-texts'
import { tr } from '@/core/texts/texts'
import { authController } from '@/data/auth/auth-controller'
import { signInHint } from '@/data/auth/sign-in-hint'
import { PageFrame } from '@/shell/frame/page-frame'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { Logo } from '@/ui/layout/logo'
import { isolate } from '@/ui/text/isolate'
import ExploreIcon from '~icons/material-symbols/explore-outline-rounded'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { enter } from './enter'
import { SignInCard } from './sign-in-card'

/** `next` is the page that the person wanted when the way led here. */
export function LoginPage({ next }: { next: string | null }) {
  const form = useFields({ phone: '' }, { phone: checkYemeniPhone })
  const [step, setStep] = useState<'phone' | 'guest' | null>(null)
  const [hint] = useState(signInHint.read)

  useEffect(() => authController.prepare(), [])

  const run = async (name: 'phone' | 'guest', work: (isHere: () => boolean) => Promise<void>) => {
    if (step) return
    setStep(name)
    await work(watchPage())
    setStep(null)
  }

  const signIn = () =>
    run('phone', async isHere => {
      const started = await authController.startPhoneLogin(form.values.phone.trim())
      if (!isHere()) return
      if (!started) return fail('auth.error.login_start_failed')
      if (started.user) return enter(next)
      const query = new URLSearchParams({ phone: started.phone, accountType: 'login', authProvider: 'trusted_device' })
      if (next) query.set('next', next)
      go(`/otp?${query}`)
    })

  const browse = () =>
    run('guest', async isHere => {
      const opened = await authController.continueAsGuest()
      if (!isHere()) return
      if (!opened) return fail('common.error.unexpected')
      showSnack(tr('auth.guestModeNotice'))
      const wanted = checkedAddress(next)
      go(wanted && AppRouteResolver.isGuestAccessiblePath(wanted) ? wanted : '/marketplace', { replace: true })
    })

  return (
    <PageFrame title={tr('auth.login')}>
      <SignInCard onSubmit={() => form.check() && signIn()}>
        <div className="flex flex-col items-center gap-3 text-center">
          <span className="grid size-28 place-items-center rounded-[1.75rem] bg-white shadow-raised">
            <Logo className="size-18" />
          </span>
          <span className="rounded-full bg-primary-soft px-4 py-1 text-sm font-bold text-primary-ink">
            مرحبًا بعودتك إلى برنتوفا
          </span>
          <h2 className="text-2xl font-bold">{tr('auth.login.title')}</h2>
          <p className="text-muted">{tr('auth.login.secure_subtitle')}</p>
        </div>
        {hint && (
          <p role="status" className="rounded-field bg-primary-soft p-4 text-primary-ink">
            {isolate(hint)}
          </p>
        )}
        <AppTextField
          {...form.field('phone')}
          label={tr('auth.phone')}
          hint={phoneHint()}
          help={tr('auth.phone.carriers_yemen')}
          keyboard="phone"
          allow={phoneCharacters}
        />
        <AppButton type="submit" wide label={tr('auth.login.button')} busy={step === 'phone'} />
        <AppButton
          outlined
          wide
          label={tr('auth.create_account')}
          href={next ? `/register?next=${encodeURIComponent(next)}` : '/register'}
        />
        <AppButton
          tone="ghost"
          wide
          icon={ExploreIcon}
          label={tr('auth.continueAsGuest')}
          busy={step === 'guest'}
          onPress={browse}
        />
        <p className="flex gap-2 border-t border-line pt-4 text-sm text-muted">
          <ShieldIcon aria-hidden className="size-5 shrink-0 text-primary" />
          {tr('auth.trusted_device_note')}
        </p>
      </SignInCard>
    </PageFrame>
  )
}

function fail(fallbackKey: string) {
  const { user, errorMessage } = authController.state
  // When another tab has signed in meanwhile, this one follows it.
  if (!user) showSnack(errorMessage ?? tr(fallbackKey), { tone: 'danger' })
}

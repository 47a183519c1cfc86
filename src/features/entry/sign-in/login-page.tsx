import { useEffect, useState } from 'react'
import { checkYemeniPhone, phoneCharacters, phoneHint } from '@/core/phone/phone-field'
import { go } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { PageFrame } from '@/shell/frame/page-frame'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { Logo } from '@/ui/layout/logo'
import ExploreIcon from '~icons/material-symbols/explore-outline-rounded'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'

/** `next` is the page that the person wanted when the way led here. */
export function LoginPage({ next }: { next: string | null }) {
  const form = useFields({ phone: '' }, { phone: checkYemeniPhone })
  const [step, setStep] = useState<'phone' | 'guest' | null>(null)
  const loading = useAuth(state => state.status === 'loading')

  useEffect(() => authController.prepare(), [])

  const run = async (name: 'phone' | 'guest', work: () => Promise<void>) => {
    if (step || loading) return
    setStep(name)
    await work()
    setStep(null)
  }

  const signIn = () =>
    run('phone', async () => {
      const started = await authController.startPhoneLogin(form.values.phone.trim())
      if (!started) return fail('auth.error.login_start_failed')
      if (started.user)
        return go(AppRouteResolver.resolvePostAuthRoute(authController.state, { nextRoute: next }), { replace: true })
      const query = new URLSearchParams({ phone: started.phone, accountType: 'login', authProvider: 'trusted_device' })
      if (next) query.set('next', next)
      go(`/otp?${query}`)
    })

  const browse = () =>
    run('guest', async () => {
      if (!(await authController.continueAsGuest())) return fail('common.error.unexpected')
      showSnack(tr('auth.guestModeNotice'))
      go(next && AppRouteResolver.isGuestAccessiblePath(next) ? next : '/marketplace', { replace: true })
    })

  return (
    <PageFrame title={tr('auth.login')}>
      <div className="relative isolate flex flex-1 flex-col justify-center overflow-hidden bg-linear-to-b from-primary-soft to-page px-4 py-8">
        <Ring className="-end-24 -top-20 size-52" />
        <Ring className="-start-20 -bottom-20 size-48" />
        <form
          noValidate
          onSubmit={event => {
            event.preventDefault()
            if (form.check()) signIn()
          }}
          className="mx-auto flex w-full max-w-[30rem] flex-col gap-4 rounded-[1.5rem] border border-line bg-surface p-6 shadow-raised"
        >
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
          <AppTextField
            {...form.field('phone')}
            label={tr('auth.phone')}
            hint={phoneHint()}
            help={tr('auth.phone.carriers_yemen')}
            keyboard="phone"
            allow={phoneCharacters}
          />
          <AppButton type="submit" wide label={tr('auth.login.button')} busy={step === 'phone' || (loading && !step)} />
          <AppButton
            outlined
            wide
            label={tr('auth.create_account')}
            onPress={() => go(next ? `/register?next=${encodeURIComponent(next)}` : '/register')}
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
        </form>
      </div>
    </PageFrame>
  )
}

function fail(fallbackKey: string) {
  showSnack(authController.state.errorMessage ?? tr(fallbackKey), { tone: 'danger' })
}

function Ring({ className }: { className: string }) {
  return <span aria-hidden className={`absolute -z-10 rounded-full border-[1.75rem] border-primary/8 ${className}`} />
}

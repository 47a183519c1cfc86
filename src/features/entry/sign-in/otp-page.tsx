import { go, goBack } from '@/core/routes/go'
import { watchPage } from '@/core/routes/watch-page'
import { localStorageService } from '@/core/storage/local-storage-service'
import '@/core/texts/sign-in-texts'
import { tr } from '@/core/texts/texts'
import { authController, useAuth } from '@/data/auth/auth-controller'
import { PageFrame } from '@/shell/frame/page-frame'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useFields } from '@/ui/fields/use-fields'
import { Logo } from '@/ui/layout/logo'
import { isolate } from '@/ui/text/isolate'
import { enter } from './enter'
import { SignInCard } from './sign-in-card'

interface OtpPageProps {
  phone: string
  /** What the code is for: "login", a registration ("customer", "merchant", "workshop"), or a plain check. */
  accountType: string
  displayName: string
  email: string
  next: string | null
  authProvider: string
}

function checkCode(code: string) {
  if (!code.trim()) return tr('auth.validation.otp_required')
  return code.trim().length < 4 ? tr('auth.validation.otp_invalid') : null
}

export function OtpPage(props: OtpPageProps) {
  const { phone, accountType, next } = props
  const form = useFields({ code: '' }, { code: checkCode })
  const loading = useAuth(state => state.status === 'loading')
  const isProvider = accountType === 'merchant' || accountType === 'workshop'
  const flow = isProvider ? 'provider' : accountType === 'customer' ? 'customer' : 'login'

  async function submit() {
    if (loading || !form.check()) return
    const isHere = watchPage()
    const verified = await verify(props, form.values.code.trim())
    const hasLeft = !isHere()
    if (verified && isProvider) await localStorageService.setProviderOrganizationType(accountType.toUpperCase())
    if (hasLeft) return
    if (!verified) {
      showSnack(authController.state.errorMessage ?? tr('auth.error.otp_verify_failed'), { tone: 'danger' })
      return
    }
    if (isProvider) {
      go('/provider-onboarding/organization', { replace: true })
    } else if (accountType === 'customer') {
      go('/marketplace', { replace: true })
    } else {
      enter(next)
    }
  }

  return (
    <PageFrame title={tr('auth.otp')} onBack={() => goBack('/login')}>
      <SignInCard onSubmit={submit}>
        <div className="flex flex-col items-center gap-3 text-center">
          <span className="grid size-20 place-items-center rounded-[1.25rem] bg-white shadow-raised">
            <Logo className="size-12" />
          </span>
          <p className="text-lg font-bold">{isolate(tr('auth.otp.sent_to', { phone }))}</p>
          <p className="text-muted">{tr(`auth.otp.${flow}_flow`)}</p>
        </div>
        <AppTextField
          {...form.field('code')}
          label={tr('auth.otp')}
          hint={tr('auth.otp_hint')}
          keyboard="code"
          maxLength={12}
          autoFocus
        />
        <AppButton type="submit" wide label={tr('common.confirm')} busy={loading} />
      </SignInCard>
    </PageFrame>
  )
}

function verify({ phone, accountType, displayName, email, authProvider }: OtpPageProps, otpCode: string) {
  if (accountType === 'customer')
    return authController.registerCustomer({ phone, otpCode, fullName: displayName, email })
  if (accountType === 'merchant' || accountType === 'workshop') {
    return authController.verifyOtp({ phone, otpCode, displayName, purpose: 'REGISTER' })
  }
  if (accountType === 'login' || authProvider === 'trusted_device') {
    return authController.verifyTrustedDeviceOtp({ phone, otpCode })
  }
  return authController.verifyOtp({ phone, otpCode, purpose: 'LOGIN' })
}

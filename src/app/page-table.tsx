import { type ComponentType, lazy, type ReactElement } from 'react'
import { EntryPage } from '@/features/start/entry-page'
import { SplashPage } from '@/features/start/splash-page'
import type { PagePath } from '@/shell/navigation/routes'

type Draw = (params: Record<string, string>, query: URLSearchParams) => ReactElement

/** A page whose file is fetched when it is first shown, together with what all such pages share. */
function page<Name extends string, Props extends object>(
  name: Name,
  load: () => Promise<Record<Name, ComponentType<Props>>>,
) {
  return lazy(async () => {
    const [file, { PageSetting }] = await Promise.all([load(), import('./page-setting')])
    const Page: ComponentType<Props> = file[name]
    return {
      default: (props: Props) => (
        <PageSetting>
          <Page {...props} />
        </PageSetting>
      ),
    }
  })
}

const LoginPage = lazy(async () => ({ default: (await import('@/features/sign-in/login-page')).LoginPage }))
const OtpPage = lazy(async () => ({ default: (await import('@/features/sign-in/otp-page')).OtpPage }))
const EmailLinkAuthPage = page('EmailLinkAuthPage', () => import('@/features/sign-in/email-link-page'))
const SettingsPage = page('SettingsPage', () => import('@/features/settings/settings-page'))
const SetupCompletePage = page('SetupCompletePage', () => import('@/features/start/setup-complete-page'))
const SessionSecurityPage = page(
  'SessionSecurityPage',
  () => import('@/features/account-security/session-security-page'),
)
const NotBuiltPage = page('NotBuiltPage', () => import('@/features/access/not-built-page'))
export const UnauthorizedPage = page('UnauthorizedPage', () => import('@/features/access/unauthorized-page'))
export const NotFoundPage = page('NotFoundPage', () => import('@/features/access/not-found-page'))

const built: Partial<Record<PagePath, Draw>> = {
  '/splash': () => <SplashPage />,
  '/entry': () => <EntryPage />,
  '/login': (_, query) => <LoginPage next={query.get('next')} />,
  '/otp': (_, query) => (
    <OtpPage
      phone={query.get('phone') ?? ''}
      accountType={query.get('accountType') ?? 'login'}
      displayName={query.get('displayName') ?? ''}
      email={query.get('email') ?? ''}
      next={query.get('next')}
      authProvider={query.get('authProvider') ?? 'backend_otp'}
    />
  ),
  '/email-link': (_, query) => <EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  '/auth/email-link-callback': (_, query) => <EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  '/unauthorized': () => <UnauthorizedPage />,
  '/setup-complete': () => <SetupCompletePage />,
  '/settings': () => <SettingsPage />,
  '/security/sessions': () => <SessionSecurityPage />,
}

/** What an address shows. The pages still to be built share one view, so that what remains can be counted here. */
export const drawPage = (path: PagePath): Draw => built[path] ?? (() => <NotBuiltPage />)

/*
 * Holds the pages around signing in, registering and settings, each as a loader plus a function
 * that draws what was loaded. The splash and entry pages are imported directly, so they arrive
 * with this file and their loaders resolve without fetching anything. The others are fetched
 * through their loaders.
 */
import { EntryPage } from '@/features/entry/start/entry-page'
import { SplashPage } from '@/features/entry/start/splash-page'
import { type PageTable, page, startPage } from '../router/page'

/**
 * The customer table takes this union as a type argument too, so a change here affects the type
 * checking of both tables.
 */
export type EntryPath =
  | '/splash'
  | '/entry'
  | '/login'
  | '/otp'
  | '/email-link'
  | '/auth/email-link-callback'
  | '/unauthorized'
  | '/setup-complete'
  | '/settings'
  | '/settings/notifications'
  | '/register'

/**
 * For splash and entry the loader resolves to the component itself, so the drawing function
 * receives Page and not a module. The login row prefers next over returnTo: ?returnTo=/settings
 * gives '/settings', but an empty next= still wins, since ?? skips only null.
 */
export const entryPages: PageTable<EntryPath> = {
  '/settings/notifications': page(
    () => import('@/features/shared/notifications/notification-preferences-page'),
    file => <file.AppNotificationPreferencesPage title="إعدادات الإشعارات" />,
  ),
  '/splash': startPage(
    async () => SplashPage,
    Page => <Page />,
  ),
  '/entry': startPage(
    async () => EntryPage,
    Page => <Page />,
  ),
  '/login': startPage(
    () => import('@/features/entry/sign-in/login-page'),
    (file, _, query) => <file.LoginPage next={query.get('next') ?? query.get('returnTo')} />,
  ),
  '/otp': startPage(
    () => import('@/features/entry/sign-in/otp-page'),
    (file, _, query) => (
      <file.OtpPage
        phone={query.get('phone') ?? ''}
        accountType={query.get('accountType') ?? 'login'}
        displayName={query.get('displayName') ?? ''}
        email={query.get('email') ?? ''}
        next={query.get('next')}
        authProvider={query.get('authProvider') ?? 'backend_otp'}
      />
    ),
  ),
  '/email-link': page(
    () => import('@/features/entry/sign-in/email-link-page'),
    (file, _, query) => <file.EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  ),
  '/auth/email-link-callback': page(
    () => import('@/features/entry/sign-in/email-link-page'),
    (file, _, query) => <file.EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  ),
  '/unauthorized': page(
    () => import('@/features/entry/access/unauthorized-page'),
    file => <file.UnauthorizedPage />,
  ),
  '/setup-complete': page(
    () => import('@/features/entry/start/setup-complete-page'),
    file => <file.SetupCompletePage />,
  ),
  '/settings': page(
    () => import('@/features/entry/settings/settings-page'),
    file => <file.SettingsPage />,
  ),
  '/register': page(
    () => import('@/features/entry/registration/register-page'),
    (file, _, query) => <file.RegisterPage accountType={query.get('accountType') ?? ''} />,
  ),
}

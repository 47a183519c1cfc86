/** The page in sight. It stays until the next one has loaded, while the address names that one already. */
export const shownPage = { path: '' }

/**
 * Asked before something slow begins; the function it gives says afterwards whether the person is still on this page.
 * The address tells, not the view. Pages get this through `useAction`.
 */
export function watchPage() {
  const path = shownPage.path || location.pathname
  return () => location.pathname === path
}

/**
 * Asked before something slow begins; the function it gives says afterwards whether the person is still on this page.
 * The address tells, not the view, which stays until the next page has loaded. Pages get this through `useAction`.
 */
export function watchPage() {
  const { pathname } = location
  return () => location.pathname === pathname
}

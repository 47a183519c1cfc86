import { apiClient } from '@/core/http/api-client'
import { go } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { interruption } from '@/data/auth/interruption'
import { sessionStore } from '@/data/auth/session-store'
import { cartRepository } from '@/data/cart/cart-repository'
import { checkoutRepository } from '@/data/cart/checkout/checkout-repository'
import { orderPlacement } from '@/data/cart/checkout/order-placement'
import { paymentRepository } from '@/data/cart/checkout/payment-repository'
import { customerAddressesQuery } from '@/data/profile/profile-queries'
import { afterWrite, queryClient } from '@/data/query/query-client'
import { showSnack } from '@/ui/feedback/snack'
import { focusFirstError } from '@/ui/fields/use-fields'
import { CheckoutFlow } from './flow/checkout-flow'
import { checkoutRoute, openAddressMap } from './flow/checkout-routes'

export const checkout = new CheckoutFlow({
  checkout: checkoutRepository,
  placement: orderPlacement,
  payment: paymentRepository,
  isCartEmpty: async () => !(await cartRepository.getCart()).items.length,
  // Asked for with every quote, and they seldom change meanwhile.
  addresses: () => queryClient.fetchQuery({ ...customerAddressesQuery(), gcTime: 300_000 }),
  local: localStorageService,
  person: () => authController.state.user,
  isSignedIn: () => sessionStore.isAuthenticated(),
  press: work => apiClient.once(work),
  queries: queryClient,
  afterWrite,
  say: (text, tone) => showSnack(text, { tone }),
  show(section) {
    document.getElementById(`checkout-${section}`)?.scrollIntoView()
    if (section === 'proof') focusFirstError()
  },
  isHere: () => location.pathname === checkoutRoute,
  startedHere: performance.getEntriesByType('navigation').some(({ name }) => new URL(name).pathname === checkoutRoute),
  leaveFor: address => go(address, { replace: true }),
  openAddressMap,
})

// As with all drafts, what was chosen waits for the same person when the server has ended their session.
authController.onPersonChange(person => {
  if (person ? interruption()?.person !== person : !sessionStore.mark.isExpired) checkout.forget()
})

import { useQuery } from '@tanstack/react-query'
import { useAuth } from '@/data/auth/auth-controller'
import { customerProfileQuery } from '@/data/profile/profile-queries'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'

const firstNonEmpty = (...texts: (string | null | undefined)[]) => texts.map(text => text?.trim()).find(Boolean) ?? ''

/** Who pays, as the account knows it. The profile is asked only for what the session leaves open. */
export function useSender(subscription: MerchantSubscriptionModel | null) {
  const auth = useAuth(state => state)
  const name = firstNonEmpty(auth.user?.displayName, subscription?.organizationName)
  const number = firstNonEmpty(auth.user?.phone, auth.phone, subscription?.senderPhone)
  const profile = useQuery({ ...customerProfileQuery(), enabled: !name || !number }).data
  const phone = firstNonEmpty(number, profile?.phone)
  return { senderName: firstNonEmpty(name, profile?.displayName), senderPhone: phone.replace(/[^\d+]/g, '') || phone }
}

import { NotBuiltPage } from '@/features/access/not-built-page'

export function ProviderReviewsPage(_: { providerId: string; providerName: string; providerType: string }) {
  return <NotBuiltPage />
}

import { NotBuiltPage } from '@/features/access/not-built-page'

export function MarketplaceProviderProfilePage(_: {
  providerId: string
  providerName: string
  providerTypeLabel: string
  serviceLabel: string
  cityName: string | null
  listingTitle: string | null
  listingId: string | null
}) {
  return <NotBuiltPage />
}

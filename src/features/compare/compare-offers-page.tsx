import { NotBuiltPage } from '@/features/access/not-built-page'

export function CompareOffersPage(_: { searchText: string; listingId: string | null }) {
  return <NotBuiltPage />
}

import { NotBuiltPage } from '@/features/access/not-built-page'

export function ListingDetailPage(_: { listingId: string }) {
  return <NotBuiltPage />
}

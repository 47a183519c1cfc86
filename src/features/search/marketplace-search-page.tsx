import { NotBuiltPage } from '@/features/access/not-built-page'

export function MarketplaceSearchPage(_: {
  categoryId: string | null
  categoryName: string | null
  searchText: string | null
  sortBy: string | null
  offersOnly: boolean
}) {
  return <NotBuiltPage />
}

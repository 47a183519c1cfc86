import { NotBuiltPage } from '@/features/access/not-built-page'

export function MarketplaceHomePage() {
  return <NotBuiltPage />
}

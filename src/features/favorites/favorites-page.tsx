import { NotBuiltPage } from '@/features/access/not-built-page'

export function FavoritesPage() {
  return <NotBuiltPage />
}

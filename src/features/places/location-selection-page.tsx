import { NotBuiltPage } from '@/features/access/not-built-page'

export function LocationSelectionPage() {
  return <NotBuiltPage />
}

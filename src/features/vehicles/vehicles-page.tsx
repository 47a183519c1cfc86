import { NotBuiltPage } from '@/features/access/not-built-page'

export function VehiclesPage() {
  return <NotBuiltPage />
}

import { NotBuiltPage } from '@/features/access/not-built-page'

export function CustomerPartsPage(_: { vehicleId: string }) {
  return <NotBuiltPage />
}

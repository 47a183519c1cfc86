import { NotBuiltPage } from '@/features/access/not-built-page'

export function AddVehiclePage(_: { vehicleId: string | null }) {
  return <NotBuiltPage />
}

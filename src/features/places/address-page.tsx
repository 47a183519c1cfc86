import { NotBuiltPage } from '@/features/access/not-built-page'

export function AddressPage() {
  return <NotBuiltPage />
}

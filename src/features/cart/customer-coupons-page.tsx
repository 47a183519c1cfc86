import { NotBuiltPage } from '@/features/access/not-built-page'

export function CustomerCouponsPage() {
  return <NotBuiltPage />
}

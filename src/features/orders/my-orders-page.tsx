import { NotBuiltPage } from '@/features/access/not-built-page'

export function MyOrdersPage() {
  return <NotBuiltPage />
}

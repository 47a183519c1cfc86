import { NotBuiltPage } from '@/features/access/not-built-page'

export function CartPage() {
  return <NotBuiltPage />
}

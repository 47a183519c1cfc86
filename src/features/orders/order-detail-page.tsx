import { NotBuiltPage } from '@/features/access/not-built-page'

export function OrderDetailPage(_: { orderId: string }) {
  return <NotBuiltPage />
}

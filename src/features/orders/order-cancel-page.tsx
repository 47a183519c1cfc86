import { NotBuiltPage } from '@/features/access/not-built-page'

export function OrderCancelPage(_: { orderId: string }) {
  return <NotBuiltPage />
}

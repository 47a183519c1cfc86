import { NotBuiltPage } from '@/features/access/not-built-page'

export function CustomerOrderReviewPage(_: { orderId: string }) {
  return <NotBuiltPage />
}

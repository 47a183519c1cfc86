import { NotBuiltPage } from '@/features/access/not-built-page'

export function CustomerOrderTrackingPage(_: { orderId: string | null }) {
  return <NotBuiltPage />
}

import { NotBuiltPage } from '@/features/access/not-built-page'

export function PaymentResultPage(_: { orderId: string }) {
  return <NotBuiltPage />
}

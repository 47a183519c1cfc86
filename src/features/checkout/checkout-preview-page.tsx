import { NotBuiltPage } from '@/features/access/not-built-page'

export function CheckoutPreviewPage() {
  return <NotBuiltPage />
}

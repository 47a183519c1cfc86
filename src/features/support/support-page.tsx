import { NotBuiltPage } from '@/features/access/not-built-page'

export function SupportPage() {
  return <NotBuiltPage />
}

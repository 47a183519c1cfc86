import { NotBuiltPage } from '@/features/access/not-built-page'

export function ProfileBasicsPage() {
  return <NotBuiltPage />
}

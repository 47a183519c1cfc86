import { NotBuiltPage } from '@/features/access/not-built-page'

export function RegisterPage(_: { accountType: string }) {
  return <NotBuiltPage />
}

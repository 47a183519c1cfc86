import { NotBuiltPage } from '@/features/access/not-built-page'

export function CategoriesPage() {
  return <NotBuiltPage />
}

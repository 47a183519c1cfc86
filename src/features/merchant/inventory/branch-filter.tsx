import { AppDropdown } from '@/ui/fields/app-dropdown'
import type { StockList } from './use-stock-list'

export function BranchFilter({ stock, className }: { stock: StockList; className?: string }) {
  const { branches, branch, chooseBranch } = stock
  return (
    <AppDropdown
      aria-label="الفرع"
      choices={branches}
      value={branch?.value}
      onChange={chooseBranch}
      className={className}
    />
  )
}

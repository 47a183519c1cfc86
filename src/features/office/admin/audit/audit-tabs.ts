import type { AuditCategory } from '@/data/admin/audit/audit-rules'
import type { Icon } from '@/ui/icon'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import GroupIcon from '~icons/material-symbols/group-outline-rounded'
import InventoryIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import LoginIcon from '~icons/material-symbols/login-rounded'
import SearchIcon from '~icons/material-symbols/manage-search-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import SecurityIcon from '~icons/material-symbols/security-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'

export const auditTabs: { value: AuditCategory; label: string; icon: Icon }[] = [
  { value: 'ALL', label: 'الكل', icon: SearchIcon },
  { value: 'AUTH', label: 'الدخول', icon: LoginIcon },
  { value: 'ORDERS', label: 'الطلبات', icon: ReceiptIcon },
  { value: 'ACCOUNTS', label: 'الحسابات', icon: GroupIcon },
  { value: 'PRODUCTS', label: 'المنتجات', icon: InventoryIcon },
  { value: 'FINANCE', label: 'الدفع', icon: WalletIcon },
  { value: 'PROVIDERS', label: 'التجار والورش', icon: StoreIcon },
  { value: 'SECURITY', label: 'الأمان', icon: SecurityIcon },
]

export const iconForCategory = (category: AuditCategory) =>
  auditTabs.find(tab => tab.value === category)?.icon ?? SearchIcon

export const permissionKey = (key: string) => key.trim().toLowerCase()

const changesProducts =
  'manage_products products.manage products.create products.edit products.archive products.status.update product_management'
const changesStock = 'manage_inventory inventory.manage inventory.adjust inventory.transfer inventory.stocktake'
const changesOrders = 'manage_orders update_orders orders.manage orders.update_status'
const seesMoney = 'finance.view finance.invoices.view finance.settlements.view finance.wallet.view accounting.view'
const handlesMoney = 'finance.manage accounting.manage manage_bank_accounts manage_finance'

/** Each row is one right: its present name, then those that roles and servers of earlier days know it by. */
export const permissionAliases = [
  `merchant.products.view view_products products.view ${changesProducts}`,
  `merchant.products.manage ${changesProducts}`,
  'merchant.products.import manage_products products.import',
  'merchant.products.images.manage manage_products products.images.manage',
  `merchant.inventory.view view_inventory inventory.view inventory.movements.view ${changesStock}`,
  'merchant.inventory.manage manage_inventory inventory.manage',
  'merchant.inventory.adjust manage_inventory inventory.adjust',
  'merchant.inventory.transfer manage_inventory inventory.transfer',
  'merchant.inventory.stocktake manage_inventory inventory.stocktake',
  'merchant.inventory.movements.view view_inventory manage_inventory inventory.movements.view',
  'merchant.inventory.export view_inventory manage_inventory inventory.export',
  `merchant.orders.view view_orders orders.view ${changesOrders}`,
  `merchant.orders.manage ${changesOrders}`,
  'merchant.branches.view view_branches manage_branches branches.view branches.manage',
  'merchant.branches.manage manage_branches branches.manage',
  'merchant.reports.view view_reports reports.view',
  'merchant.employees.manage manage_team manage_employees employees.manage team.manage',
  'merchant.team.view view_team manage_team team.view employees.view',
  'merchant.settings.manage manage_settings manage_organization settings.manage',
  'delivery.shipments.assigned driver.shipments.view driver.deliveries.view delivery.shipments.status.update',
  'delivery.shipments.manage manage_shipments shipments.manage delivery.manage',
  'delivery.drivers.manage manage_drivers drivers.manage',
  'delivery.shipments.status.update driver.shipments.update_status driver.deliveries.update_status',
  `finance.payments.review merchant.finance.view merchant.finance.manage ${seesMoney} ${handlesMoney}`,
].map(row => row.split(' '))

export const isViewing = (key: string) => /^view_|\.(view|export)$/.test(key)

/** The keys with all names of the rows they stand in. Who may only look does not gain the names for changing. */
export function withAliases(keys: readonly string[]): ReadonlySet<string> {
  const all = new Set<string>()
  for (const key of keys.map(permissionKey).filter(Boolean)) {
    all.add(key)
    for (const row of permissionAliases) {
      if (!row.includes(key)) continue
      for (const name of row) if (!isViewing(key) || isViewing(name) || name === row[0]) all.add(name)
    }
  }
  return all
}

const merchantPermission =
  /^(merchant|products|inventory|branches|employees)\.|^(manage|view)_(products|inventory|orders|branches|team)$|^(update_orders|view_reports)$/

export const isMerchantPermission = (key: string) => merchantPermission.test(key)

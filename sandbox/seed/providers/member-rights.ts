const rights = (group: string, names: string) => names.split(' ').map(name => `${group}.${name}`)

/** What an organisation may grant its employees. The harmless ones stand first: new employees start with two. */
export const offeredRights = {
  MERCHANT: [
    ...rights('merchant', 'products.view orders.view branches.view inventory.view reports.view team.view'),
    ...rights('merchant.products', 'manage import images.manage'),
    ...rights('merchant.inventory', 'manage adjust transfer stocktake movements.view export'),
    ...rights('merchant', 'branches.manage orders.manage employees.manage settings.manage'),
    ...rights('delivery.shipments', 'assigned status.update'),
  ],
  WORKSHOP: [
    ...rights('workshop', 'bookings.manage notifications.manage services.manage service_orders.manage'),
    ...rights('workshop', 'technicians.manage inventory.manage finance.view reports.view chats.manage reviews.manage'),
    ...rights('workshop', 'warranties.manage profile.manage branches.manage employees.manage'),
  ],
  WAREHOUSE: rights('warehouse', 'inventory.view inventory.manage employees.manage'),
}

/** What a store's branch manager holds by their role, whatever else they are granted. */
export const branchManagerRights = ['delivery.shipments.manage', 'delivery.drivers.manage']

export const ownerRights = {
  ...offeredRights,
  MERCHANT: [
    ...offeredRights.MERCHANT.filter(right => right.startsWith('merchant.')),
    ...branchManagerRights,
    ...rights('merchant.finance', 'view manage'),
    'manage_bank_accounts',
    'manage_retention',
  ],
}

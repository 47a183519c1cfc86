import { firstText, type JsonMap } from '@/core/read/read'

/** Each segment's name, and the words by which a search finds its people. */
export const segments = {
  all: { label: 'الكل', aliases: '' },
  customers: { label: 'العملاء', aliases: 'عميل العملاء customer client buyer user' },
  merchants: { label: 'التجار', aliases: 'تاجر التجار متجر merchant seller store owner' },
  merchantStaff: { label: 'الموظفون', aliases: 'موظف الموظفين staff employee merchant staff' },
  workshops: { label: 'الورش', aliases: 'ورشه ورشة الورش workshop garage mechanic' },
  admins: { label: 'الإدارة', aliases: 'اداره إدارة مدير admin administrator' },
}

export type Segment = keyof typeof segments

/** The first that fits decides, so a workshop's employee is among the workshops. */
const roleWords: [Segment, RegExp][] = [
  ['admins', /admin/i],
  ['workshops', /workshop|garage|mechanic|maintenance|service_center/i],
  ['merchantStaff', /staff|employee|branch_manager|cashier/i],
  ['merchants', /merchant|store_owner|seller|supplier|warehouse/i],
]

/** Somebody of no `segment` (a driver) is counted in none, but the filter lists them with the customers. */
export function segmentsOf(user: JsonMap, roles: readonly string[], primaryLink: JsonMap) {
  const own = ['role', 'accountType', 'type', 'organizationType'].map(key => firstText(user, key))
  const words = [...roles, ...own, firstText(primaryLink, 'organizationType')].join(' ')
  const found = roleWords.find(([, pattern]) => pattern.test(words))?.[0]
  const isCustomer = !roles.length || /customer|client|buyer/i.test(words)
  const segment: Segment = found ?? (isCustomer ? 'customers' : 'all')
  const listedUnder: Segment = found ?? 'customers'
  return { segment, listedUnder }
}

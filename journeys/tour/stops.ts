import { people } from '../market'

type Person = keyof typeof people

/** Whose page an address is, by how it begins. Null is somebody who is not signed in; all the rest is the customer's. */
const visitors: [beginning: RegExp, person: Person | null][] = [
  [/^\/(splash|entry|login|register|otp|email-link|auth)/, null],
  [/^\/(merchant|product-imports|organization)/, 'storeOwner'],
  [/^\/provider-onboarding\/type/, 'customer'],
  [/^\/provider-onboarding\/subscription/, 'expiredWorkshop'],
  [/^\/provider-onboarding/, 'underReview'],
  [/^\/warehouse/, 'warehouse'],
  [/^\/workshop/, 'workshopOwner'],
  [/^\/driver/, 'driver'],
  [/^\/support/, 'support'],
  [/^\/finance/, 'finance'],
  [/^\/admin/, 'administrator'],
]

export function visitorOf(path: string) {
  const [, person = 'customer'] = visitors.find(([beginning]) => beginning.test(path)) ?? []
  return person && people[person]
}

/** The record that an address with a parameter is opened on: an identifier, or the server's list whose first row it is. */
const records: [beginning: RegExp, idOrList: string][] = [
  [/^\/marketplace\/listing/, '101'],
  [/^\/marketplace\/provider/, 'org-11'],
  [/^\/marketplace\/my-orders\/disputes/, '/me/disputes'],
  [/^\/marketplace\/my-orders\/returns/, '/me/returns'],
  [/^\/marketplace\/my-orders\/(return|dispute)\//, '7088'],
  [/^\/(marketplace|orders|payments)/, '/orders/my'],
  [/^\/(customer\/)?vehicles/, '/me/vehicles'],
  [/^\/customer\/support-tickets/, '/support/tickets/my'],
  [/^\/customer\/workshop-appointments/, '/customer/workshop-appointments'],
  [/^\/customer\/maintenance-orders/, '/customer/maintenance-orders'],
  [/^\/customer\/workshops/, '/workshops/directory'],
  [/^\/merchant\/listings/, '/merchant/listings'],
  [/^\/merchant\/branches/, '/merchant/branches'],
  [/^\/merchant\/orders/, '/merchant/orders'],
  [/^\/workshop\/technicians/, '/workshop/technicians'],
  [/^\/workshop\/bookings/, '/workshop/appointments'],
  [/^\/workshop\/maintenance-orders/, '/workshop/maintenance-orders'],
  [/^\/workshop\/chats/, '/workshop/chats'],
  [/^\/support\/tickets/, '/support/tickets/manage'],
  [/^\/admin\/orders/, '/admin/orders'],
]

const queries: Record<string, string> = {
  '/otp': `?phone=%2B967${people.customer}`,
  '/marketplace/compare': '?listingId=101&q=فحمات',
}

/** The address at which the tour opens a page. */
export async function addressToVisit(path: string, readList: (list: `/${string}`) => Promise<unknown>) {
  if (!path.includes(':')) return path + (queries[path] ?? '')
  const [, source] = records.find(([beginning]) => beginning.test(path)) ?? []
  if (!source) throw new Error(`No record to open ${path} on`)
  const id = source.startsWith('/') ? firstId(await readList(source as `/${string}`)) : source
  if (!id) throw new Error(`${source} has no row to open ${path} on`)
  return path.replace(/:\w+/, id)
}

function firstId(answer: unknown): string | undefined {
  const rows = Array.isArray(answer) ? answer : Object.values(answer ?? {}).find(Array.isArray)
  return rows?.[0]?.id?.toString()
}

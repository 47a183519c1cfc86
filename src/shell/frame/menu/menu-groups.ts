import type { AppNavigationItem } from '@/shell/navigation/navigation-config'

/** A group's title and the ids of its entries; the first match counts. Entries without a title come first in the menu. */
const groups: [title: string, ids: RegExp][] = [
  ['', /\.(hub|control_center|home)$|^customer\.(categories|orders|cart|favorites)$/],
  ['سيارتي', /^customer\.(vehicles|parts|maintenance|workshops_directory)$/],
  ['مشترياتي', /^customer\.(shipments|after_sales|reviews|coupons|rewards)$/],
  ['الدعم', /^support\./],
  ['المالية', /^finance\.|\.(finance|invoices|payments|payment_accounts|subscriptions)$/],
  ['العمل اليومي', /\.(orders|bookings|shipments|fulfillment|delivery|returns|disputes|warranties)$/],
  ['الخدمات والمخزون', /^workshop\.(services|booking_slots|inventory|product_imports)$/],
  ['المنتجات', /\.(listings|inventory|categories|compatibility|data_quality|bulk_import|product_imports)$/],
  ['المتاجر والمستخدمون', /^admin\.(verifications|stores|users|coupons|notifications)$/],
  ['التقارير', /\.(reports|dashboard|audit_logs?)$/],
  ['التواصل', /(chats?|\.notifications|\.support|\.reviews|\.promotions|\.retention)$/],
  ['الفروع والفريق', /\.(branches|team|staff|technicians)$/],
  ['النظام', /^admin\./],
]
const rest = 'الحساب والإعدادات'

/** A long menu under titles, each where its first entry stood; a short one stays as it is. */
export function menuGroups(items: readonly AppNavigationItem[]) {
  if (items.length <= 10) return [{ title: '', items }]
  const titles = items.map(({ id }) => groups.find(([, ids]) => ids.test(id))?.[0] ?? rest)
  const place = (title: string) => (title === '' ? -1 : title === rest ? 1 : 0)
  return [...new Set(titles)]
    .sort((one, other) => place(one) - place(other))
    .map(title => ({ title, items: items.filter((_, index) => titles[index] === title) }))
}

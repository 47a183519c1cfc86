import { counted } from '@/core/format/counted'
import { formatDate } from '@/core/time/time'
import { branchNameOf, daysUntil, freeOf, stockAlerts } from '@/data/merchant/inventory/stock-rules'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'

type Alert = ReturnType<typeof stockAlerts>[number]

function wordsOf({ type, listing }: Alert) {
  const { expiryDate } = listing
  if (type === 'lowStock' || !expiryDate) return ['منخفض المخزون', `المتاح: ${freeOf(listing)}`]
  const ends = `ينتهي في: ${formatDate(expiryDate, 'dd-MM-yyyy')}`
  return type === 'expired'
    ? ['منتهي الصلاحية', ends]
    : ['قريب الانتهاء', ends, `باقي: ${counted(daysUntil(expiryDate), 'يوم', 'أيام')}`]
}

export function InventoryAlerts({ listings }: { listings: readonly MerchantListingModel[] }) {
  const alerts = stockAlerts(listings)
  if (!alerts.length) return null
  return (
    <section className="flex items-center gap-2">
      <h2 className="flex shrink-0 items-center gap-1 text-xs font-bold">
        <BellIcon aria-hidden className="size-5 text-primary-ink" />
        <span className="max-w-16 leading-tight">تنبيهات المخزون</span>
      </h2>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it */}
      <ul tabIndex={0} className="flex min-w-0 gap-2 overflow-x-auto [scrollbar-width:thin]">
        {alerts.map(alert => (
          <li
            key={`${alert.type} ${alert.listing.id}`}
            className={cx(
              'flex shrink-0 items-baseline gap-2 rounded-field px-3 py-1.5 text-xs whitespace-nowrap',
              alert.type === 'expired' || !freeOf(alert.listing)
                ? 'bg-danger-soft text-danger'
                : 'bg-warning-soft text-warning',
            )}
          >
            <span className="text-sm font-bold">{isolate(alert.listing.title)}</span>
            <span>
              <Joined parts={[...wordsOf(alert), `الفرع: ${branchNameOf(alert.listing)}`]} />
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}

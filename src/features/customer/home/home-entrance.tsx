import { checkedAddress } from '@/core/routes/address'
import {
  type CustomerHomeContext,
  type CustomerHomeData,
  type HomeItem,
  locationLabel,
} from '@/data/marketplace/customer-home'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppLink } from '@/ui/buttons/app-link'
import { AppTile } from '@/ui/cards/app-tile'
import { Pressable } from '@/ui/cards/pressable'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppCarousel } from '@/ui/layout/app-carousel'
import { isolate } from '@/ui/text/isolate'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import { iconOf } from './home-icons'

/** What the server proposes is shown to those who may go there, and leads to pages of the app alone. */
export const openTo = <Item extends { route: string }>(items: readonly Item[], isCustomer: boolean) =>
  items.flatMap(item => {
    const route = checkedAddress(item.route)
    return route && (isCustomer || AppRouteResolver.isGuestAccessiblePath(route)) ? [{ ...item, route }] : []
  })

export function HomeBanners({ home, isCustomer }: { home: CustomerHomeData; isCustomer: boolean }) {
  const banners = openTo(home.banners, isCustomer)
  if (!banners.length) return null
  const { hasVehicle, vehicleLabel } = home.context
  const eyebrow = isCustomer && hasVehicle ? `سيارتك: ${vehicleLabel}` : 'سوق قطع غيار ذكي وموثوق'
  return (
    <AppCarousel label="عروض السوق" items={banners.length > 1 ? '*:w-[94%] lg:*:w-[60%]' : '*:w-full'}>
      {banners.map(banner => (
        <AppCommerceHero
          key={banner.title}
          title={banner.title}
          subtitle={banner.subtitle}
          eyebrow={eyebrow}
          icon={iconOf(banner.icon)}
          actionLabel={banner.actionLabel}
          actionHref={banner.route}
        />
      ))}
    </AppCarousel>
  )
}

export function SearchEntry({ context }: { context: CustomerHomeContext }) {
  return (
    <Pressable
      label="ابحث باسم القطعة، رقمها، أو موديل السيارة"
      href="/marketplace/search?focus=1"
      className="flex min-h-14 items-center gap-3 rounded-field border border-line bg-surface px-3.5 shadow-card"
    >
      <SearchIcon aria-hidden className="size-6 shrink-0 text-muted" />
      <span className="min-w-0 flex-1 truncate text-muted">ابحث باسم القطعة، رقمها، أو موديل السيارة</span>
      <span className="max-w-[40%] truncate rounded-full bg-primary-soft px-3 py-1 text-xs font-bold text-primary-ink">
        {locationLabel(context)}
      </span>
    </Pressable>
  )
}

/** The car and the place that everything below depends on. */
export function Preferences({ context }: { context: CustomerHomeContext }) {
  const { hasVehicle, hasLocation, vehicleLabel } = context
  return (
    <div className="grid gap-x-6 divide-line rounded-card border border-line bg-surface px-4 max-sm:divide-y sm:grid-cols-2">
      <AppTile
        icon={CarIcon}
        title={(hasVehicle && vehicleLabel.trim()) || 'اختر السيارة'}
        text={hasVehicle ? 'فلترة القطع حسب السيارة' : 'ضروري للبحث الذكي'}
        href="/customer/vehicles"
      />
      <AppTile
        icon={LocationIcon}
        title={locationLabel(context)}
        text={hasLocation ? 'عروض قريبة منك' : 'حدد المدينة والمنطقة'}
        href="/location-selection"
      />
    </div>
  )
}

export function Shortcuts({ items, isCustomer }: { items: readonly HomeItem[]; isCustomer: boolean }) {
  const shown = openTo(items, isCustomer).slice(0, 4)
  if (!shown.length) return null
  return (
    <nav aria-label="اختصارات" className="grid grid-cols-[repeat(auto-fit,minmax(4.75rem,1fr))] gap-3">
      {shown.map(item => {
        const Icon = iconOf(item.icon)
        return (
          <AppLink
            key={item.route}
            href={item.route}
            className="flex min-h-20 min-w-0 flex-col items-center justify-center gap-1.5 rounded-card border border-line bg-surface p-2 shadow-card transition hover:border-primary/40 active:scale-[0.98]"
          >
            <Icon aria-hidden className="size-6 text-primary" />
            <span className="max-w-full truncate text-sm font-bold">{isolate(item.title)}</span>
            <span className="hidden max-w-full truncate text-xs text-muted sm:block">{item.subtitle}</span>
          </AppLink>
        )
      })}
    </nav>
  )
}

import { type CustomerHomeContext, type CustomerHomeData, locationLabel } from '@/data/marketplace/customer-home'
import { AppTile } from '@/ui/cards/app-tile'
import { Pressable } from '@/ui/cards/pressable'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppCarousel } from '@/ui/layout/app-carousel'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import { bannerIcon } from './later'
import { openTo } from './open-to'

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
          icon={bannerIcon(banner.icon)}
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
      <span className="max-w-37.5 shrink-0 truncate rounded-full bg-primary-soft px-3 py-1 text-xs font-bold text-primary-ink">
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

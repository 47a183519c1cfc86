import { queryOptions } from '@tanstack/react-query'
import { UserFacingError } from '@/core/http/api-exception'
import { type CatalogCategory, totalChildrenListings } from '@/data/marketplace/catalog-category'
import type { CustomerHomeData } from '@/data/marketplace/customer-home'
import { compatibleHomeListingsQuery, customerHomeQuery } from '@/data/marketplace/home-queries'
import { priceLabels } from '@/data/marketplace/listing-labels'
import { carLabel, readMarketCar } from '@/data/marketplace/market-context'
import { categoryPath, listingPath } from '@/data/marketplace/marketplace-paths'
import { queryClient } from '@/data/query/query-client'
import type { VehicleModel } from '@/data/vehicles/vehicle-models'
import { selectedVehicleQuery } from '@/data/vehicles/vehicles-queries'
import { vehiclesRepository } from '@/data/vehicles/vehicles-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppProductCard } from '@/ui/commerce/app-product-card'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppErrorState } from '@/ui/feedback/states'
import { AppChip } from '@/ui/fields/toggles'
import { SectionTitle } from '@/ui/layout/section-title'
import NoCarIcon from '~icons/material-symbols/car-crash-outline-rounded'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'

/** What an address says that names no car in particular. */
const anyCar = 'سيارتي'

export function CustomerPartsPage({ vehicleId }: { vehicleId: string }) {
  const choice = usePageData(choiceForPartsQuery(vehicleId))
  const { data: car = null } = usePageData(selectedVehicleQuery())
  const home = usePageData({ ...customerHomeQuery(), enabled: Boolean(choice.data && car) })

  const reload = async () => {
    await choice.reload()
    if (car) await home.reload()
  }
  return (
    <AppScaffold title="قطع سيارتي" onRefresh={reload}>
      <PageState of={choice} errorTitle="تعذر تحميل السيارة">
        {() => (
          <div className="relative grid gap-4">
            <Header car={car} />
            {car && (
              <>
                {home.reloading && (
                  <div className="absolute inset-x-0 -top-2">
                    <AppProgressBar label="جاري التحميل..." className="h-0.5 text-primary" />
                  </div>
                )}
                {home.data?.isOffline && (
                  <StaleNotice message="تعذر تحديث الأقسام" onRetry={home.reload} retrying={home.reloading} />
                )}
                {home.data && <Shortcuts categories={home.data.categories} />}
                {home.error && (
                  <AppErrorState
                    title="تعذر تحديث الأقسام"
                    message={UserFacingError.message(home.error)}
                    onRetry={home.reload}
                    retrying={home.reloading}
                  />
                )}
                {home.data && <FittingParts home={home.data} />}
              </>
            )}
            {car ? (
              <AppButton
                label="عرض كل القطع المتوافقة والقريبة"
                href="/marketplace/search"
                className="sm:justify-self-start"
              />
            ) : (
              <AppButton label="اختيار السيارة" href="/customer/vehicles" className="sm:justify-self-start" />
            )}
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** Sees to it that the car which the address names is the chosen one, on this device alone. */
function choiceForPartsQuery(vehicleId: string) {
  const wanted = vehicleId.trim() === anyCar ? '' : vehicleId.trim()
  return queryOptions({
    queryKey: ['vehicles', 'for-parts', wanted],
    async queryFn() {
      const chosen = await queryClient.fetchQuery(selectedVehicleQuery())
      if (wanted && wanted !== chosen?.id) {
        await vehiclesRepository.chooseHere(await vehiclesRepository.getVehicle(wanted))
      }
      return true
    },
    gcTime: 0,
  })
}

function Header({ car }: { car: VehicleModel | null }) {
  if (!car) {
    return (
      <AppCommerceHero
        icon={NoCarIcon}
        eyebrow="ابدأ باختيار سيارتك"
        title="لم يتم اختيار سيارة"
        subtitle="اختر السيارة حتى يتم فلترة نتائج السوق حسب التوافق."
        actionLabel="اختيار السيارة"
        actionHref="/customer/vehicles"
      />
    )
  }
  return (
    <AppCommerceHero
      icon={CarIcon}
      eyebrow="السيارة المحددة للفلترة"
      title={carLabel(readMarketCar(car)) || 'السيارة المختارة'}
      subtitle="سيتم البحث حسب توافق القطعة مع هذه السيارة، ثم حسب موقعك ونطاق البحث المحفوظ."
      actionLabel="تغيير السيارة"
      actionHref="/customer/vehicles"
    />
  )
}

/** The first categories with offers, or simply the first where none has any. */
function shortcutsAmong(categories: readonly CatalogCategory[]) {
  const offering = categories.filter(category => totalChildrenListings(category) > 0)
  return (offering.length ? offering : categories).slice(0, 6)
}

function Shortcuts({ categories }: { categories: readonly CatalogCategory[] }) {
  if (!categories.length) return null
  return (
    <AppCard className="grid gap-3">
      <SectionTitle icon={CategoryIcon} title="أقسام قطع سيارتك" subtitle="يبحث كل قسم لسيارتك وموقعك" />
      <div className="flex flex-wrap gap-2">
        {shortcutsAmong(categories).map(category => (
          <AppChip key={category.id} icon={SearchIcon} label={category.name} href={categoryPath(category)} />
        ))}
      </div>
    </AppCard>
  )
}

/** Offers that are registered for this very car; nothing is said of the others. */
function FittingParts({ home }: { home: CustomerHomeData }) {
  const { data: listings = [], error, reload, reloading } = usePageData(compatibleHomeListingsQuery(home))
  if (!listings.length && !error) return null
  return (
    <section className="grid gap-3">
      <SectionTitle title="قطع مناسبة لسيارتك" />
      {error && <StaleNotice message="تعذر تحميل القطع المناسبة لسيارتك" onRetry={reload} retrying={reloading} />}
      <div className="grid grid-cols-2 gap-3 md:grid-cols-4">
        {listings.map(listing => {
          const { price, oldPrice } = priceLabels(listing)
          return (
            <AppProductCard
              key={listing.id}
              title={listing.title}
              image={<BrintovaSmartImage source={listing.imageUrl} />}
              price={price}
              oldPrice={oldPrice || null}
              href={listingPath(listing.id)}
            />
          )
        })}
      </div>
    </section>
  )
}

import type { ReactNode, SVGProps } from 'react'
import type { Address } from '@/core/routes/address'
import type { CatalogCategory } from '@/data/marketplace/catalog-category'
import type { CustomerHomeData, HomeInsightItem, HomeItem } from '@/data/marketplace/customer-home'
import { categoryPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppLink } from '@/ui/buttons/app-link'
import { AppCard } from '@/ui/cards/app-card'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCarousel } from '@/ui/layout/app-carousel'
import { NearScreen } from '@/ui/layout/near-screen'
import { SectionTitle } from '@/ui/layout/section-title'
import { isolate } from '@/ui/text/isolate'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import { iconOf } from './home-icons'
import { ListingStrip } from './listing-strip'
import { openTo } from './open-to'

export function HomeIcon({ code, ...look }: { code: string } & SVGProps<SVGSVGElement>) {
  const Icon = iconOf(code)
  return <Icon {...look} />
}

/** Everything below the first offers. */
export function HomeRest({ home, isCustomer }: { home: CustomerHomeData; isCustomer: boolean }) {
  return (
    <>
      <Shortcuts items={home.shortcuts} isCustomer={isCustomer} />
      <Section>
        <SectionTitle title="تصفح حسب الصنف" actionLabel="الكل" actionHref="/marketplace/categories" />
        <Categories categories={home.categories} />
      </Section>
      {home.featuredOffers.length > 0 && (
        <Section>
          <SectionTitle
            title="عروض مخفضة"
            actionLabel="مشاهدة الكل"
            actionHref="/marketplace/search?offersOnly=true&sortBy=price_asc"
          />
          <ListingStrip
            label="عروض مخفضة"
            listings={home.featuredOffers}
            emptyTitle="لا توجد عروض مخفضة"
            emptyMessage="ستظهر التخفيضات الجديدة هنا فور توفرها."
          />
        </Section>
      )}
      <Section>
        <SectionTitle title="أحدث العروض" actionLabel="مشاهدة المزيد" actionHref="/marketplace/search" />
        <ListingStrip
          label="أحدث العروض"
          listings={home.latestListings}
          emptyTitle="لا توجد عروض حديثة"
          emptyMessage="سيتم عرض أحدث العروض فور توفرها."
        />
      </Section>
      {home.popularListings.length > 0 && (
        <Section>
          <SectionTitle title="الأكثر طلبًا" actionLabel="استكشف السوق" actionHref="/marketplace/search" />
          <ListingStrip
            label="الأكثر طلبًا"
            listings={home.popularListings}
            emptyTitle="لا توجد بيانات طلب كافية بعد"
            emptyMessage="ستظهر القطع الأكثر طلبًا هنا مع زيادة الطلبات."
          />
        </Section>
      )}
      <ServicesAndInsights home={home} isCustomer={isCustomer} />
    </>
  )
}

function Section({ children }: { children: ReactNode }) {
  return (
    <NearScreen className="min-h-88">
      <section className="grid grid-cols-1 gap-2">{children}</section>
    </NearScreen>
  )
}

function Categories({ categories }: { categories: readonly CatalogCategory[] }) {
  if (!categories.length) {
    return (
      <AppCard className="flex items-center gap-3 text-muted">
        <CategoryIcon aria-hidden className="size-6" />
        لا توجد أصناف متاحة حاليا
      </AppCard>
    )
  }
  return (
    <AppCarousel label="الأصناف" items="*:w-21">
      {categories.map(category => (
        <AppLink
          key={category.id}
          href={categoryPath(category)}
          className="flex flex-col items-center gap-1.5 rounded-card text-center text-sm leading-snug"
        >
          <span className="block size-16 overflow-hidden rounded-card border border-line bg-surface">
            <BrintovaSmartImage source={category.iconUrl} icon={CategoryIcon} />
          </span>
          <span className="line-clamp-2">{category.name}</span>
        </AppLink>
      ))}
    </AppCarousel>
  )
}

/** What is left when the market itself has nothing to offer. */
export function RestWithoutOffers({ home, isCustomer }: { home: CustomerHomeData; isCustomer: boolean }) {
  return (
    <>
      <Shortcuts items={home.shortcuts} isCustomer={isCustomer} />
      <ServicesAndInsights home={home} isCustomer={isCustomer} />
    </>
  )
}

function ServicesAndInsights({ home, isCustomer }: { home: CustomerHomeData; isCustomer: boolean }) {
  return (
    <div className="grid items-start gap-4 lg:grid-cols-2">
      <Services items={openTo(home.services, isCustomer)} />
      <Insights items={home.insights} />
    </div>
  )
}

/** The navigation bar and the search lead to the same pages, so these stand below the first offers. */
function Shortcuts({ items, isCustomer }: { items: readonly HomeItem[]; isCustomer: boolean }) {
  const shown = openTo(items, isCustomer).slice(0, 4)
  if (!shown.length) return null
  return (
    <nav aria-label="اختصارات" className="grid grid-cols-[repeat(auto-fit,minmax(4.75rem,1fr))] gap-2 sm:gap-3">
      {shown.map(item => {
        const Icon = iconOf(item.icon)
        return (
          <AppLink
            key={item.route}
            href={item.route}
            className="flex min-h-20 min-w-0 flex-col items-center justify-center gap-1.5 rounded-card border border-line bg-surface px-1 py-2 shadow-card transition hover:border-primary/40 active:scale-[0.98]"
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

function Services({ items }: { items: readonly (HomeItem & { route: Address })[] }) {
  return (
    <section className="grid grid-cols-1 gap-2">
      <SectionTitle title="خدمات سريعة" />
      {items.length > 0 && (
        <AppCard padding="px-4" className="divide-y divide-line">
          {items.map(item => (
            <AppTile
              key={item.route}
              icon={iconOf(item.icon)}
              title={item.title}
              text={item.subtitle}
              href={item.route}
            />
          ))}
        </AppCard>
      )}
    </section>
  )
}

function Insights({ items }: { items: readonly HomeInsightItem[] }) {
  return (
    <section data-theme="dark" className="rounded-card bg-dark-card p-5 text-ink">
      <h2 className="text-lg font-bold">تجربة شراء آمنة</h2>
      <ul>
        {items.map(item => {
          const Icon = iconOf(item.icon)
          return (
            <li key={item.title} className="mt-4 flex gap-3">
              <Icon aria-hidden className="size-6 shrink-0 text-primary" />
              <div>
                <div className="font-bold">{`${item.title}: ${item.value}`}</div>
                <div className="text-sm text-white/75">{item.subtitle}</div>
              </div>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

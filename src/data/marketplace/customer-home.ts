import { camelKeys, type JsonMap, toMaps, toTrimmed } from '@/core/read/read'
import { CatalogCategory } from './catalog-category'
import { ListingSummary } from './listing-summary'

/** The car and the place that the home page was put together for. */
export interface CustomerHomeContext {
  cityName: string
  districtName: string
  vehicleLabel: string
  hasVehicle: boolean
  hasLocation: boolean
}

/** A banner, a shortcut, a service or a figure: words, an icon's code and, mostly, a page of the app. */
export interface HomeItem {
  title: string
  subtitle: string
  icon: string
  route: string
}
export interface HomeBannerItem extends HomeItem {
  actionLabel: string
}
export interface HomeInsightItem extends Omit<HomeItem, 'route'> {
  value: string
}

export interface CustomerHomeData {
  context: CustomerHomeContext
  banners: readonly HomeBannerItem[]
  shortcuts: readonly HomeItem[]
  services: readonly HomeItem[]
  insights: readonly HomeInsightItem[]
  categories: readonly CatalogCategory[]
  recommendedListings: readonly ListingSummary[]
  latestListings: readonly ListingSummary[]
  popularListings: readonly ListingSummary[]
  featuredOffers: readonly ListingSummary[]
  hasProviders: boolean
  emptyState: { title: string; message: string; actionLabel: string; actionRoute: string }
  /** Set when this is the copy of an earlier visit, because the server did not answer. */
  isOffline: boolean
}

export const offlineMessage = 'تعذر الاتصال بالخدمة، لذلك يتم عرض آخر بيانات محفوظة على الجهاز.'

const search = '/marketplace/search'

export const CustomerHomeData = {
  fromMap(sent: JsonMap): CustomerHomeData {
    const map = camelKeys(sent)
    const context = camelKeys(map.context)
    const empty = camelKeys(map.emptyState)
    return {
      context: {
        cityName: toTrimmed(context.cityName),
        districtName: toTrimmed(context.districtName),
        vehicleLabel: toTrimmed(context.vehicleLabel),
        hasVehicle: context.hasVehicle === true,
        hasLocation: context.hasLocation === true,
      },
      banners: toMaps(map.banners).map(readBanner),
      shortcuts: toMaps(map.shortcuts).map(readItem),
      services: toMaps(map.services).map(readItem),
      insights: toMaps(map.insights).map(item => ({ ...readItem(item), value: toTrimmed(item.value) })),
      categories: toMaps(map.categories).map(CatalogCategory.fromMap),
      recommendedListings: toMaps(map.recommendedListings).map(ListingSummary.fromMap),
      latestListings: toMaps(map.latestListings).map(ListingSummary.fromMap),
      popularListings: toMaps(map.popularListings).map(ListingSummary.fromMap),
      featuredOffers: toMaps(map.featuredOffers).map(ListingSummary.fromMap),
      hasProviders: [map.verifiedProviders, map.verifiedMerchants, map.suggestedWorkshops].some(
        list => toMaps(list).length > 0,
      ),
      emptyState: {
        title: toTrimmed(empty.title) || 'لا توجد نتائج متاحة حاليًا',
        message: toTrimmed(empty.message) || 'غيّر السيارة أو المدينة، أو افتح البحث لعرض جميع القطع.',
        actionLabel: toTrimmed(empty.actionLabel) || 'فتح البحث',
        actionRoute: toTrimmed(empty.actionRoute) || search,
      },
      isOffline: false,
    }
  },
}

const readItem = (item: JsonMap): HomeItem => ({
  title: toTrimmed(item.title),
  subtitle: toTrimmed(item.subtitle),
  icon: toTrimmed(item.icon),
  route: toTrimmed(item.route),
})

function readBanner(sent: JsonMap): HomeBannerItem {
  const banner = camelKeys(sent)
  return {
    ...readItem(banner),
    icon: toTrimmed(banner.icon) || 'search',
    route: toTrimmed(banner.actionRoute) || search,
    actionLabel: toTrimmed(banner.actionLabel) || 'ابدأ الآن',
  }
}

/** Whether the market has anything to show at all; banners and services do not count. */
export const hasMarketplaceContent = (home: CustomerHomeData) =>
  home.hasProviders ||
  [home.categories, home.recommendedListings, home.latestListings, home.featuredOffers].some(list => list.length)

/** "صنعاء - السبعين", or what to do when no place was chosen. */
export const locationLabel = ({ cityName, districtName }: Pick<CustomerHomeContext, 'cityName' | 'districtName'>) =>
  [cityName, districtName].filter(name => name.trim()).join(' - ') || 'اختر المدينة والمنطقة'

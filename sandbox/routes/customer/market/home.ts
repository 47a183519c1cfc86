import type { Hono } from 'hono'
import { type Listing, listings, partsOf } from '../../../seed/catalog/products'
import { kilometres, placeNames } from '../../../seed/places'
import { organizations } from '../../../seed/providers/organizations'
import { reply } from '../../../server/reply'
import type { World } from '../../../server/world'
import { type CustomerContext, contextOf, fits, isOnSale, listingCard } from '../../../views/listing'
import { categoryTree } from '../../shared/categories'

const banners = [
  {
    title: 'خصومات على الفرامل والزيوت',
    subtitle: 'أسعار هذا الأسبوع من متاجر موثقة',
    actionLabel: 'شاهد العروض',
    actionRoute: '/marketplace/search?offersOnly=true',
    icon: 'offer',
  },
  {
    title: 'قطعتك مع التركيب',
    subtitle: 'ورش قريبة منك تركب وتضمن عملها',
    actionLabel: 'احجز موعدًا',
    actionRoute: '/customer/workshop-booking',
    icon: 'workshop',
  },
  {
    title: 'تابع طلبك حتى بابك',
    subtitle: 'كل طلباتك في مكان واحد',
    actionLabel: 'طلباتي',
    actionRoute: '/marketplace/my-orders',
    icon: 'orders',
  },
]

const shortcuts = [
  { title: 'البحث', subtitle: 'كل القطع', route: '/marketplace/search', icon: 'search' },
  { title: 'التصنيفات', subtitle: 'حسب نظام السيارة', route: '/marketplace/categories', icon: 'categories' },
  { title: 'السلة', subtitle: 'قطعك المختارة', route: '/marketplace/cart', icon: 'cart' },
  { title: 'المفضلة', subtitle: 'ما حفظته', route: '/marketplace/favorites', icon: 'favorite' },
]

const services = [
  { title: 'حجز ورشة', subtitle: 'اختر الخدمة والموعد', route: '/customer/workshop-booking', icon: 'workshop' },
  { title: 'مركباتي', subtitle: 'سياراتك وسجل صيانتها', route: '/customer/vehicles', icon: 'vehicle' },
  { title: 'مركز المساعدة', subtitle: 'إجابات سريعة', route: '/help-center', icon: 'support' },
]

export function homeRoutes(app: Hono, world: World) {
  app.get('/listings/customer-home', c => {
    const context = contextOf(c)
    const { car, at, cityId, districtId } = context
    const named = placeNames(world, { cityId, districtId })
    const inStock = listings(world).filter(one => isOnSale(world, one) && one.availableQuantity > 0)
    const fitting = inStock.filter(one => fits(partsOf(world, one).product, car))
    const strip = (own: Listing[], count = 10) => own.slice(0, count).map(one => listingCard(world, one, context))
    const providers = organizations(world).filter(one => one.status === 'APPROVED' && one.type !== 'WAREHOUSE')

    return reply(c, {
      schemaVersion: 1,
      generatedAt: world.now().toISOString(),
      cacheTtlSeconds: 90,
      context: {
        cityId,
        districtId,
        cityName: named.cityName || c.req.query('cityName'),
        districtName: named.districtName || c.req.query('districtName'),
        makeId: car?.makeId,
        modelId: car?.modelId,
        year: car?.year,
        vehicleLabel: c.req.query('vehicleLabel') ?? '',
        hasVehicle: Boolean(car),
        hasLocation: Boolean(cityId || at),
      },
      banners,
      shortcuts,
      categories: categoryTree(world, context),
      recommendedListings: strip(oneOfEach(sorted(fitting, one => appeal(world, one, context)))),
      latestListings: strip(oneOfEach(sorted(inStock, one => Date.parse(one.publishedAt)))),
      popularListings: strip(oneOfEach(sorted(inStock, one => one.soldCount))),
      featuredOffers: strip(
        sorted(
          inStock.filter(one => one.salePrice),
          one => 1 - (one.salePrice ?? 0) / one.unitPrice,
        ),
      ),
      verifiedProviders: providers.map(one => ({
        publicId: one.publicId,
        organizationType: one.type,
        displayName: one.name,
      })),
      services,
      insights: [
        {
          title: 'مزودون موثقون',
          value: String(providers.length),
          subtitle: 'راجعنا وثائقهم قبل البيع',
          icon: 'verified',
        },
        { title: 'إرجاع القطعة', value: '7 أيام', subtitle: 'إذا لم تناسب سيارتك', icon: 'shipping' },
      ],
      stats: {},
      emptyState: {},
    })
  })
}

/** Parts made for the customer's car come first, then the nearer ones, then what sells well. */
function appeal(world: World, listing: Listing, { at, car, cityId }: CustomerContext) {
  const { product, branch } = partsOf(world, listing)
  const away = at ? kilometres(at, branch) : cityId && branch.cityId !== cityId ? 200 : 0
  return (car && !product.isUniversal ? 1000 : 0) - away + listing.soldCount / 10
}

const sorted = (own: Listing[], rank: (listing: Listing) => number) =>
  [...own].sort((one, other) => rank(other) - rank(one))

/** The first offer of each product, so that no strip shows one picture twice. */
function oneOfEach(own: Listing[]) {
  const seen = new Set<number>()
  return own.filter(one => !seen.has(one.productId) && seen.add(one.productId))
}

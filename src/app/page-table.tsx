/*
 * Turns a matched route path into the element to draw. Pages calls drawPage with the path of the
 * matched route, then calls the function it gets back with the route's params and the parsed
 * query. That function comes from the built table, or draws NotBuiltPage when the table has no row
 * for the path. The page components are created once, when this module loads, so React sees the
 * same component type on each render and keeps the state of a page. Access is decided before this
 * point: Pages checks mayOpen first, and nothing here does.
 */
import type { ComponentType, ReactElement } from 'react'
import { loadOfficeTexts } from '@/core/texts/load-texts'
import { authController } from '@/data/auth/auth-controller'
import { EntryPage } from '@/features/entry/start/entry-page'
import { SplashPage } from '@/features/entry/start/splash-page'
import type { PagePath } from '@/shell/navigation/routes'
import { laterPage } from '@/ui/later-page'

/**
 * Called as a plain function inside the render of Page, after its early returns, and not mounted
 * as a component. A hook used directly in such a function would therefore run in some renders of
 * Page and not in others, which React forbids; hooks belong in the page component it returns.
 */
type Draw = (params: Record<string, string>, query: URLSearchParams) => ReactElement

/** A page whose file is fetched when it is first shown, together with what all such pages share. */
function page<Name extends string, Props extends object>(
  name: Name,
  load: () => Promise<Record<Name, ComponentType<Props>>>,
) {
  // The type of load ties name to an export of the loaded file: a misspelt name fails type
  // checking, and Props is taken from that export, so the rows below are checked against the real
  // props of the page.
  return laterPage(async () => {
    // The parts load side by side, so the wait is as long as the slowest and not the sum, and one
    // failure fails the whole load. Without administrative access the third entry is just false,
    // which Promise.all passes through, and its result is not read in either case. The access flag
    // is read when the load runs, not when this module is evaluated.
    const [file, { PageSetting }] = await Promise.all([
      load(),
      import('./page-setting'),
      authController.state.hasAdministrativeAccess && loadOfficeTexts(),
    ])
    // The wrapper below is created once per load, outside any render. Made during a render it
    // would be a new component type each time, and React would remount the page and drop its
    // state. PageSetting hands out one module-level query client, so cached data carries over from
    // one page to the next.
    const Page: ComponentType<Props> = file[name]
    return (props: Props) => (
      <PageSetting>
        <Page {...props} />
      </PageSetting>
    )
  })
}

/**
 * Loaded without page(), as is OtpPage, so neither waits for PageSetting or is wrapped in it.
 * There is no query client above them from here, and a query hook that relies on that provider
 * would throw.
 */
const LoginPage = laterPage(async () => (await import('@/features/entry/sign-in/login-page')).LoginPage)
const OtpPage = laterPage(async () => (await import('@/features/entry/sign-in/otp-page')).OtpPage)
/**
 * Unlike the two sign-in pages above, this one gets the shared setting. Two addresses draw it,
 * /email-link and /auth/email-link-callback, with the same props.
 */
const EmailLinkAuthPage = page('EmailLinkAuthPage', () => import('@/features/entry/sign-in/email-link-page'))
const SettingsPage = page('SettingsPage', () => import('@/features/entry/settings/settings-page'))
const SetupCompletePage = page('SetupCompletePage', () => import('@/features/entry/start/setup-complete-page'))
const SessionSecurityPage = page(
  'SessionSecurityPage',
  () => import('@/features/customer/account-security/session-security-page'),
)
const RegisterPage = page('RegisterPage', () => import('@/features/entry/registration/register-page'))
/**
 * The loader may do more than import, as long as it resolves to an object that holds the named
 * export.
 */
const MarketplaceHomePage = page('MarketplaceHomePage', async () => {
  const file = await import('@/features/customer/home/marketplace-home-page')
  // The page is not handed over until this settles, so the wait for the offers belongs to the wait
  // for the page, and a rejection here fails the load like a file that did not arrive. It can only
  // start after the import, since the function comes from that file.
  await file.loadOffers()
  return file
})
/**
 * Pages keys its error boundary by the path without the query. Going from ?categoryId=1 to
 * ?categoryId=2 therefore keeps this page mounted with new props, while a change of path mounts a
 * new page.
 */
const MarketplaceSearchPage = page(
  'MarketplaceSearchPage',
  () => import('@/features/customer/search/marketplace-search-page'),
)
const ListingDetailPage = page('ListingDetailPage', () => import('@/features/customer/listing/listing-detail-page'))
const CategoriesPage = page('CategoriesPage', () => import('@/features/customer/home/categories-page'))
const MarketplaceProviderProfilePage = page(
  'MarketplaceProviderProfilePage',
  () => import('@/features/customer/providers/provider-profile-page'),
)
const ProviderReviewsPage = page(
  'ProviderReviewsPage',
  () => import('@/features/customer/providers/provider-reviews-page'),
)
const CompareOffersPage = page('CompareOffersPage', () => import('@/features/customer/compare/compare-offers-page'))
const FavoritesPage = page('FavoritesPage', () => import('@/features/customer/favorites/favorites-page'))
const CartPage = page('CartPage', () => import('@/features/customer/cart/cart-page'))
const CheckoutPreviewPage = page(
  'CheckoutPreviewPage',
  () => import('@/features/customer/checkout/checkout-preview-page'),
)
const CustomerCouponsPage = page('CustomerCouponsPage', () => import('@/features/customer/cart/customer-coupons-page'))
const PaymentResultPage = page('PaymentResultPage', () => import('@/features/customer/payment/payment-result-page'))
const MyOrdersPage = page('MyOrdersPage', () => import('@/features/customer/orders/my-orders-page'))
const OrderDetailPage = page('OrderDetailPage', () => import('@/features/customer/orders/order-detail-page'))
const OrderCancelPage = page('OrderCancelPage', () => import('@/features/customer/orders/order-cancel-page'))
const CustomerOrderReviewPage = page(
  'CustomerOrderReviewPage',
  () => import('@/features/customer/orders/customer-order-review-page'),
)
const CustomerOrderTrackingPage = page(
  'CustomerOrderTrackingPage',
  () => import('@/features/customer/orders/customer-order-tracking-page'),
)
const SupportPage = page('SupportPage', () => import('@/features/customer/support/support-page'))
const ProfileBasicsPage = page('ProfileBasicsPage', () => import('@/features/customer/places/profile-basics-page'))
const LocationSelectionPage = page(
  'LocationSelectionPage',
  () => import('@/features/customer/places/location-selection-page'),
)
const AddressPage = page('AddressPage', () => import('@/features/customer/places/address-page'))
/**
 * Serves both adding and editing: /vehicles/add passes null, and /vehicles/7/edit passes '7'.
 */
const AddVehiclePage = page('AddVehiclePage', () => import('@/features/customer/vehicles/add-vehicle-page'))
const VehiclesPage = page('VehiclesPage', () => import('@/features/customer/vehicles/vehicles-page'))
const CustomerPartsPage = page('CustomerPartsPage', () => import('@/features/customer/vehicles/customer-parts-page'))
const NotBuiltPage = page('NotBuiltPage', () => import('@/features/entry/access/not-built-page'))
/**
 * Exported because Pages also draws it in place of a page that mayOpen refuses, with the address
 * left as it is.
 */
export const UnauthorizedPage = page('UnauthorizedPage', () => import('@/features/entry/access/unauthorized-page'))
/**
 * Has no row in the table: Pages draws it when no route matches or the matched route has no guard.
 */
export const NotFoundPage = page('NotFoundPage', () => import('@/features/entry/access/not-found-page'))

/**
 * Partial allows a path to have no row, while a key that is not a PagePath is a type error. The
 * fallbacks use ??, which replaces null but not an empty string: /otp gives accountType 'login',
 * but /otp?accountType= gives ''. Where null is passed on, as for listingId or cityName, the page
 * itself has to deal with a value that was not given.
 */
const built: Partial<Record<PagePath, Draw>> = {
  '/splash': () => <SplashPage />,
  '/entry': () => <EntryPage />,
  '/login': (_, query) => <LoginPage next={query.get('next')} />,
  '/otp': (_, query) => (
    <OtpPage
      phone={query.get('phone') ?? ''}
      accountType={query.get('accountType') ?? 'login'}
      displayName={query.get('displayName') ?? ''}
      email={query.get('email') ?? ''}
      next={query.get('next')}
      authProvider={query.get('authProvider') ?? 'backend_otp'}
    />
  ),
  '/email-link': (_, query) => <EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  '/auth/email-link-callback': (_, query) => <EmailLinkAuthPage accountType={query.get('accountType') ?? 'customer'} />,
  '/unauthorized': () => <UnauthorizedPage />,
  '/setup-complete': () => <SetupCompletePage />,
  '/settings': () => <SettingsPage />,
  '/security/sessions': () => <SessionSecurityPage />,
  '/register': (_, query) => <RegisterPage accountType={query.get('accountType') ?? ''} />,
  '/marketplace': () => <MarketplaceHomePage />,
  '/marketplace/search': (_, query) => (
    <MarketplaceSearchPage categoryId={query.get('categoryId')} categoryName={query.get('categoryName')} />
  ),
  '/marketplace/listing/:id': ({ id = '' }) => <ListingDetailPage listingId={id} />,
  '/marketplace/categories': () => <CategoriesPage />,
  '/marketplace/provider/:id': ({ id = '' }, query) => (
    <MarketplaceProviderProfilePage
      providerId={id}
      providerName={query.get('providerName') ?? ''}
      providerTypeLabel={query.get('providerTypeLabel') ?? 'مزود'}
      serviceLabel={query.get('serviceLabel') ?? 'خدمة'}
      cityName={query.get('cityName')}
      listingTitle={query.get('listingTitle')}
      listingId={query.get('listingId')}
    />
  ),
  '/marketplace/provider/reviews/:id': ({ id = '' }, query) => (
    <ProviderReviewsPage
      providerId={id}
      providerName={query.get('providerName') ?? 'المزود'}
      providerType={query.get('providerType') ?? 'MERCHANT'}
    />
  ),
  '/marketplace/compare': (_, query) => (
    <CompareOffersPage searchText={query.get('q') ?? ''} listingId={query.get('listingId')} />
  ),
  '/marketplace/favorites': () => <FavoritesPage />,
  '/marketplace/cart': () => <CartPage />,
  '/marketplace/checkout-preview': () => <CheckoutPreviewPage />,
  '/marketplace/coupons': () => <CustomerCouponsPage />,
  '/marketplace/payment-result/:id': ({ id = '' }) => <PaymentResultPage orderId={id} />,
  '/marketplace/my-orders': () => <MyOrdersPage />,
  '/marketplace/my-orders/detail/:id': ({ id = '' }) => <OrderDetailPage orderId={id} />,
  '/marketplace/my-orders/cancel/:id': ({ id = '' }) => <OrderCancelPage orderId={id} />,
  '/marketplace/my-orders/review/:id': ({ id = '' }) => <CustomerOrderReviewPage orderId={id} />,
  '/customer/tracking': (_, query) => <CustomerOrderTrackingPage orderId={query.get('orderId')} />,
  '/customer/support': () => <SupportPage />,
  '/profile-basics': () => <ProfileBasicsPage />,
  '/location-selection': () => <LocationSelectionPage />,
  '/customer/addresses': () => <AddressPage />,
  '/vehicles/add': () => <AddVehiclePage vehicleId={null} />,
  '/vehicles/:id/edit': ({ id = '' }) => <AddVehiclePage vehicleId={id} />,
  '/customer/vehicles': () => <VehiclesPage />,
  '/customer/parts': (_, query) => <CustomerPartsPage vehicleId={query.get('vehicleId') ?? 'سيارتي'} />,
}

/** What an address shows. The pages still to be built share one view, so that what remains can be counted here. */
export const drawPage = (path: PagePath): Draw => built[path] ?? (() => <NotBuiltPage />)

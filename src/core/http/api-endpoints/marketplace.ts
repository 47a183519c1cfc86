/*
 * Gives the paths used for shopping and browsing: cart, catalogue, checkout, listings, coupons,
 * reviews, vehicle lookups and the workshop directory. Products and listings are separate
 * resources with separate ids, so a value from one must not be fed to a builder of the other.
 */
import { type Id, path } from '@/core/routes/path'

export const cart = '/cart'
export const cartItems = '/cart/items'
export const cartItem = (itemId: Id) => path`/cart/items/${itemId}`
export const catalogCategories = '/catalog/categories'
export const catalogPartBrands = '/catalog/part-brands'
export const catalogProducts = '/catalog/products'
export const catalogProduct = (productId: Id) => path`/catalog/products/${productId}`
export const checkoutMerchantPaymentAccounts = '/checkout/merchant-payment-accounts'
export const checkoutPreview = '/checkout/preview'
export const listings = '/listings'
/**
 * Expects a product id although it sits under /listings; product 5 spells /listings/compare/5.
 */
export const listingCompare = (productId: Id) => path`/listings/compare/${productId}`
export const listingsCustomerHome = '/listings/customer-home'
/**
 * The id shares its position with compare and customer-home, so those words are taken and cannot
 * serve as listing ids.
 */
export const listingDetail = (listingId: Id) => path`/listings/${listingId}`
export const listingReports = (listingId: Id) => path`/listings/${listingId}/reports`
export const listingShare = (listingId: Id) => path`/listings/${listingId}/share`
export const coupons = '/loyalty/coupons'
export const couponValidate = '/loyalty/coupons/validate'
export const marketplaceProviderPublicProfile = (providerId: Id) => path`/marketplace/providers/${providerId}/profile`
/**
 * Creation carries no target in the path, so the merchant being reviewed has to be given elsewhere
 * in the request; reading uses the builder below with the merchant id. Products and workshops
 * follow the same pair, while services have only the creation path.
 */
export const merchantReviewCreate = '/reviews/merchants'
export const merchantReviewsFor = (merchantId: Id) => path`/reviews/merchants/${merchantId}`
export const myReviews = '/reviews/my'
export const productReviewCreate = '/reviews/products'
export const productReviewsFor = (productId: Id) => path`/reviews/products/${productId}`
export const serviceReviewCreate = '/reviews/services'
export const workshopReviewCreate = '/reviews/workshops'
export const workshopReviewsFor = (workshopId: Id) => path`/reviews/workshops/${workshopId}`
export const vehicleMakes = '/vehicles/makes'
export const vehicleModels = '/vehicles/models'
export const vehicleVariants = '/vehicles/variants'
export const vehicleYears = '/vehicles/years'
export const workshopSpecialties = '/workshop-specialties'
export const workshopsDirectory = '/workshops/directory'
export const workshopDirectoryDetails = (workshopId: Id) => path`/workshops/directory/${workshopId}`

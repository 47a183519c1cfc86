/*
 * Gives the paths for a seller's own work: listings, stock, orders, returns, disputes, support and
 * product imports. Most sit directly under /merchant and name no organization, while import jobs
 * and stock changes put the organization id in the path. Compatibility, product media and the
 * import job steps live under other prefixes, so the group is not defined by one stem.
 */
import { type Id, path } from '@/core/routes/path'

export const merchantListingCompatibilities = (listingId: Id) =>
  path`/catalog/merchant/listings/${listingId}/compatibilities`
/**
 * Adds a replace ending to the path above, which keeps replacing the set apart from other calls on
 * the same listing's compatibilities.
 */
export const merchantListingCompatibilitiesReplace = (listingId: Id) =>
  path`/catalog/merchant/listings/${listingId}/compatibilities/replace`
/**
 * Keyed by product id, while the two builders above are keyed by listing id.
 */
export const catalogProductMedia = (productId: Id) => path`/catalog/products/${productId}/media`
export const merchantBranches = '/merchant/branches'
export const merchantBranchLocation = (branchId: Id) => path`/merchant/branches/${branchId}/location`
export const merchantCoupons = '/merchant/coupons'
export const merchantDashboardSummary = '/merchant/dashboard/summary'
export const merchantDisputes = '/merchant/disputes'
/**
 * The name is singular but the path addresses the dispute's whole messages collection.
 */
export const merchantDisputeMessage = (disputeId: Id) => path`/merchant/disputes/${disputeId}/messages`
export const merchantDisputeResolve = (disputeId: Id) => path`/merchant/disputes/${disputeId}/resolve`
export const merchantDisputeStatus = (disputeId: Id) => path`/merchant/disputes/${disputeId}/status`
export const merchantFinanceSummary = '/merchant/finance/summary'
export const merchantInventory = '/merchant/inventory'
export const merchantListings = '/merchant/listings'
export const merchantListingDetail = (listingId: Id) => path`/merchant/listings/${listingId}`
export const merchantListingStatus = (listingId: Id) => path`/merchant/listings/${listingId}/status`
export const merchantNotifications = '/merchant/notifications'
export const merchantOrders = '/merchant/orders'
export const merchantOrderDetail = (orderId: Id) => path`/merchant/orders/${orderId}`
export const merchantOrderStatus = (orderId: Id) => path`/merchant/orders/${orderId}/status`
export const merchantImportJobs = (organizationId: Id) => path`/merchant/organizations/${organizationId}/import-jobs`
/**
 * Needs the organization but no item: what is adjusted, and by how much, cannot be read from the
 * path and must travel with the request. The transfer path below works the same way.
 */
export const merchantInventoryAdjust = (organizationId: Id) =>
  path`/merchant/organizations/${organizationId}/inventory/adjust`
export const merchantInventoryTransfer = (organizationId: Id) =>
  path`/merchant/organizations/${organizationId}/inventory/transfer`
export const merchantPaymentProofs = '/merchant/payments/proofs'
export const merchantReports = '/merchant/reports'
export const merchantReturns = '/merchant/returns'
/**
 * One path serves whatever is decided on the return, so the outcome is not visible in the URL;
 * receiving and refunding have paths of their own.
 */
export const merchantReturnDecision = (returnId: Id) => path`/merchant/returns/${returnId}/decision`
export const merchantReturnReceive = (returnId: Id) => path`/merchant/returns/${returnId}/receive`
export const merchantReturnRefund = (returnId: Id) => path`/merchant/returns/${returnId}/refund`
export const merchantReviews = '/merchant/reviews'
/**
 * The review type is a path segment placed before the id. A type of products with review 8 would
 * spell /merchant/reviews/products/8/replies, so swapping the arguments gives a different path
 * that still compiles.
 */
export const merchantReviewReply = (reviewType: Id, reviewId: Id) =>
  path`/merchant/reviews/${reviewType}/${reviewId}/replies`
export const merchantStoreLocation = '/merchant/store/location'
export const merchantSupportTickets = '/merchant/support-tickets'
export const merchantSupportTicketDetail = (ticketId: Id) => path`/merchant/support-tickets/${ticketId}`
export const merchantSupportTicketMessages = (ticketId: Id) => path`/merchant/support-tickets/${ticketId}/messages`
export const merchantSupportTicketRead = (ticketId: Id) => path`/merchant/support-tickets/${ticketId}/read`
export const merchantSupportTicketStatus = (ticketId: Id) => path`/merchant/support-tickets/${ticketId}/status`
export const productImportJobs = '/product-imports/jobs'
export const productImportUpload = '/product-imports/jobs/upload'
/**
 * Confirming and reading rows both extend this path with the same job id, so the id of the import
 * job must be known before either can be called.
 */
export const productImportJob = (jobId: Id) => path`/product-imports/jobs/${jobId}`
export const productImportConfirm = (jobId: Id) => path`/product-imports/jobs/${jobId}/confirm`
export const productImportRows = (jobId: Id) => path`/product-imports/jobs/${jobId}/rows`

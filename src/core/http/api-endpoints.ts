/**
 * Every path of the server. A namespace of plain names, so that the bundler leaves out what a page does not use:
 * always write `ApiEndpoints.myOrders`, never pass `ApiEndpoints` itself around.
 */
export * as ApiEndpoints from './api-endpoints/all'

import { type PageTable, page } from '../router/page'

async function homeWithOffers() {
  const file = await import('@/features/customer/home/marketplace-home-page')
  await file.loadOffers()
  return file
}

export type SharedPath = '/marketplace'

/** Addresses that belong to no one role; part of the first download. A shared page at a role's own address is a row of that role's table. */
export const sharedPages: PageTable<SharedPath> = {
  // Here, so that a first visit need not wait for the customer's table.
  '/marketplace': page(homeWithOffers, file => <file.MarketplaceHomePage />),
}

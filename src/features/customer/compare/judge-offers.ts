import { type ListingSummary, priceToPay } from '@/data/marketplace/listing-summary'

/** An offer among its rivals. */
export interface JudgedOffer {
  listing: ListingSummary
  /** With delivery, where its price is known. */
  total: number
  /** In percent: how good a choice it is. */
  score: number
  /** The one that the customer came from. */
  isCurrent: boolean
}

/** The offers with the customer's own first and then the best, and those that stand out among them. */
export function judgeOffers(listings: readonly ListingSummary[], currentId: string | null) {
  const offers = listings
    .map(listing => ({
      listing,
      total: offerTotal(listing),
      score: offerScore(listing, listings),
      isCurrent: listing.id === currentId,
    }))
    .sort(
      (one, other) =>
        +other.isCurrent - +one.isCurrent ||
        other.score - one.score ||
        priceToPay(one.listing) - priceToPay(other.listing),
    )
  const inStock = offers.filter(({ listing }) => listing.availableQuantity > 0)
  return {
    offers,
    // Nobody is advised to take what cannot be bought.
    best: most(inStock.length ? inStock : offers, one => one.score),
    cheapest: most(offers, one => -one.total),
    longestWarranty: most(offers, one => one.listing.warrantyDays),
    mostStock: most(offers, one => one.listing.availableQuantity),
  }
}

export type Judgement = ReturnType<typeof judgeOffers>

/** The first of those that have the most. */
const most = (offers: readonly JudgedOffer[], measure: (offer: JudgedOffer) => number) =>
  offers.reduce((top, one) => (measure(one) > measure(top) ? one : top))

function offerTotal(offer: ListingSummary) {
  if (offer.totalCost > 0) return offer.totalCost
  return priceToPay(offer) + (offer.deliveryFeeKnown ? offer.deliveryFee : 0)
}

/** The server's own score where it has one. */
function offerScore(offer: ListingSummary, rivals: readonly ListingSummary[]) {
  if (offer.comparisonScore > 0) return offer.comparisonScore
  const totals = rivals.map(offerTotal)
  const [lowest, highest] = [Math.min(...totals), Math.max(...totals)]
  const longestWarranty = Math.max(...rivals.map(one => one.warrantyDays))
  const { warrantyDays, availableQuantity } = offer
  return (
    (highest > lowest ? Math.round(((highest - offerTotal(offer)) / (highest - lowest)) * 25) : 25) +
    (warrantyDays > 0 ? 10 + Math.round((warrantyDays / longestWarranty) * 20) : 0) +
    (offer.supportsInstallation ? 10 : 0) +
    (offer.supportsDelivery ? 10 : 0) +
    (offer.supportsPickup ? 5 : 0) +
    (availableQuantity > 10 ? 15 : availableQuantity > 0 ? 8 : 0)
  )
}

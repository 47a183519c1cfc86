import { useQuery } from '@tanstack/react-query'
import { Suspense, useEffect, useState } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { listingDetailQuery } from '@/data/marketplace/listing/listing-queries'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { selectedVehicleQuery } from '@/data/vehicles/vehicles-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { lazyPart } from '@/ui/lazy'
import { useKnownListing } from './known-listing'
import { FavoriteButton, ReportButton, ShareButton } from './listing-actions'
import { ListingGallery } from './listing-gallery'
import { Description, MainInfo } from './main-info'
import { PurchaseBar, useAddToCart } from './purchase-bar'
import { useFitment } from './use-fitment'

const sections = () => import('./sections')
const BuyingSections = lazyPart(async () => (await sections()).BuyingSections)
const MoreSections = lazyPart(async () => (await sections()).MoreSections)

export function ListingDetailPage({ listingId }: { listingId: string }) {
  const isCustomer = useAuth(state => state.canAccessCustomerArea)
  const canShop = useAuth(state => state.canAccessCustomerArea || state.status === 'guest')
  const car = useQuery({ ...selectedVehicleQuery(), enabled: isCustomer })
  const vehicle = (isCustomer && car.data) || null

  const offer = usePageData({
    ...listingDetailQuery(listingId),
    // The reply judges whether the part fits the chosen car, so that is read first.
    enabled: !isCustomer || !car.isPending,
    staleTime: 300_000,
  })
  const detail = offer.data
  const hasFailed = !detail && offer.error !== null
  const known = useKnownListing(listingId, detail?.summary)
  const fitment = useFitment(listingId, detail, vehicle)
  const add = useAddToCart()
  const [wanted, setWanted] = useState(1)

  useEffect(() => {
    // Fetched while the offer loads.
    sections().catch(() => {})
  }, [])

  const limits = quantityLimits(known)
  const quantity = Math.min(limits.max, Math.max(limits.min, wanted))
  return (
    <AppScaffold
      title="تفاصيل القطعة"
      onRefresh={offer.reload}
      footer={
        canShop &&
        detail &&
        fitment && (
          <PurchaseBar
            detail={detail}
            verdict={fitment.verdict}
            quantity={quantity}
            busy={add.busy}
            onAdd={() => add.run(detail, quantity)}
            isCustomer={isCustomer}
          />
        )
      }
    >
      <PageState of={{ ...offer, data: known }} errorTitle="تعذر تحميل التفاصيل" loading={<ListingLoading />}>
        {listing => (
          <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
            <div className="lg:sticky lg:top-[calc(var(--top-bar)+16px)]">
              <ListingGallery
                listing={listing}
                images={detail?.imageUrls ?? [listing.imageUrl].filter(Boolean)}
                actions={
                  <>
                    {isCustomer && <FavoriteButton listing={listing} />}
                    <ShareButton listing={listing} />
                    <ReportButton listing={listing} />
                  </>
                }
              />
            </div>
            <div className="grid grid-cols-1 gap-4">
              <MainInfo listing={listing} />
              {detail && fitment ? (
                <Suspense fallback={<SectionsLoading />}>
                  <BuyingSections
                    detail={detail}
                    vehicle={vehicle}
                    fitment={fitment}
                    isCustomer={isCustomer}
                    quantity={quantity}
                    limits={limits}
                    onQuantity={canShop ? setWanted : undefined}
                  />
                </Suspense>
              ) : (
                !hasFailed && <SectionsLoading />
              )}
              {!hasFailed && <Description text={detail?.description} />}
            </div>
            {detail && (
              <Suspense>
                <MoreSections detail={detail} isCustomer={isCustomer} />
              </Suspense>
            )}
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** How many can be ordered. What is sold out is still counted from its least quantity. */
function quantityLimits(listing?: ListingSummary) {
  const min = Math.max(1, listing?.minOrderQuantity ?? 1)
  return { min, max: Math.max(min, listing?.availableQuantity ?? 1) }
}

function ListingLoading() {
  return (
    <div role="status" aria-label="جاري التحميل..." className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
      <AppSkeletonBox className="h-72 rounded-[1.5rem] lg:h-[28rem]" />
      <div className="grid gap-4">
        <AppSkeletonBox className="h-64 rounded-card" />
        <SectionsLoading />
      </div>
    </div>
  )
}

function SectionsLoading() {
  return (
    <>
      <AppSkeletonBox className="h-60 rounded-card" />
      <AppSkeletonBox className="h-44 rounded-card" />
      <AppSkeletonBox className="h-44 rounded-card" />
    </>
  )
}

import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { checkedAddress } from '@/core/routes/address'
import { useAuth } from '@/data/auth/auth-controller'
import { type CustomerHomeData, hasMarketplaceContent, offlineMessage } from '@/data/marketplace/customer-home'
import {
  compatibleHomeListingsKey,
  compatibleHomeListingsQuery,
  customerHomeQuery,
} from '@/data/marketplace/home-queries'
import { queryClient } from '@/data/query/query-client'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { Spinner } from '@/ui/feedback/spinner'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { SectionTitle } from '@/ui/layout/section-title'
import { HomeBanners, Preferences, SearchEntry } from './home-entrance'
import { HomeRest, RestWithoutOffers } from './later'
import { ListingStrip } from './listing-strip'
import { Notice } from './notice'

/**
 * The offers were asked for before the app had come, and are mostly there when it starts. A moment's patience spares
 * drawing the page twice.
 */
export const loadOffers = () =>
  Promise.race([queryClient.prefetchQuery(customerHomeQuery()), new Promise(resolve => setTimeout(resolve, 150))])

export function MarketplaceHomePage() {
  const isCustomer = useAuth(state => state.canAccessCustomerArea)
  const home = usePageData(customerHomeQuery())
  const refresh = async () => {
    await home.reload()
    await queryClient.invalidateQueries({ queryKey: compatibleHomeListingsKey }, { cancelRefetch: false })
  }
  return (
    <AppScaffold title="الرئيسية" onRefresh={refresh}>
      <PageState of={home} errorTitle="تعذر تحميل الرئيسية" loading={<HomeLoading />}>
        {data => (
          <div className="grid grid-cols-1 gap-4">
            {data.isOffline && <StaleNotice message={offlineMessage} onRetry={home.reload} retrying={home.reloading} />}
            <HomeBanners home={data} isCustomer={isCustomer} />
            <SearchEntry context={data.context} />
            {isCustomer && <Preferences context={data.context} />}
            {hasMarketplaceContent(data) ? (
              <FirstOffers home={data} isCustomer={isCustomer} />
            ) : (
              <Notice
                {...data.emptyState}
                actionHref={checkedAddress(data.emptyState.actionRoute) ?? '/marketplace/search'}
              />
            )}
            <Suspense fallback={<AppSkeletonBox className="h-96" />}>
              {hasMarketplaceContent(data) ? (
                <HomeRest home={data} isCustomer={isCustomer} />
              ) : (
                <RestWithoutOffers home={data} isCustomer={isCustomer} />
              )}
            </Suspense>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

/** Offers for the customer's car where there is one, and only those that were checked for it. */
function FirstOffers({ home, isCustomer }: { home: CustomerHomeData; isCustomer: boolean }) {
  if (isCustomer && home.context.hasVehicle) {
    return (
      <section className="grid grid-cols-1 gap-2">
        <SectionTitle title="قطع مناسبة لسيارتك" actionLabel="بحث متقدم" actionHref="/marketplace/search" />
        <OffersForCar home={home} />
      </section>
    )
  }
  const title = isCustomer ? 'اختر سيارتك لعرض قطع مطابقة' : 'قطع مختارة من السوق'
  return (
    <section className="grid grid-cols-1 gap-2">
      <SectionTitle
        title={title}
        actionLabel={isCustomer ? 'اختيار سيارة' : 'بحث متقدم'}
        actionHref={isCustomer ? '/customer/vehicles' : '/marketplace/search'}
      />
      <ListingStrip
        label={title}
        listings={home.recommendedListings}
        emptyTitle="لا توجد قطع متاحة حاليًا"
        emptyMessage="اختر سيارة أو افتح البحث المتقدم لاستكشاف السوق."
      />
    </section>
  )
}

function OffersForCar({ home }: { home: CustomerHomeData }) {
  const { data: listings, isError, refetch } = useQuery(compatibleHomeListingsQuery(home))
  if (listings) {
    return (
      <ListingStrip
        fitsCar
        label="قطع مناسبة لسيارتك"
        listings={listings}
        emptyTitle="لا توجد قطع مؤكدة التوافق حاليًا"
        emptyMessage="تظهر هنا القطع المؤكد توافقها مع سيارتك فقط."
      />
    )
  }
  if (isError) {
    return (
      <Notice
        title="تعذر التحقق من القطع المناسبة"
        message="لم نعرض نتائج غير مؤكدة. أعد المحاولة للتحقق من توافق القطع مع سيارتك."
        actionLabel="إعادة المحاولة"
        onAction={refetch}
      />
    )
  }
  return (
    <div role="status" className="flex min-h-21 items-center gap-3 rounded-card border border-line bg-surface p-4">
      <Spinner className="text-2xl text-primary" />
      جارٍ التحقق سريعًا من توافق القطع مع سيارتك...
    </div>
  )
}

function HomeLoading() {
  return (
    <div role="status" aria-label="جاري التحميل..." className="grid grid-cols-1 gap-4">
      <AppSkeletonBox className="h-32 rounded-card" />
      <AppSkeletonBox className="h-14 rounded-field" />
      <AppSkeletonBox className="h-20 rounded-card" />
      <AppSkeletonBox className="h-80 rounded-card" />
    </div>
  )
}
